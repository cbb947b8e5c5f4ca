import { ZORV } from '../../utils/base/ZORV';
import { Device } from '../../utils/device/Device';

/** Without a connection the learner is told so, and nothing else happens. */
export async function ifOnline(action: () => Promise<unknown>): Promise<void> {
  if (Device.isOnline()) await action();
  else ZORV.trigger('needNetwork');
}
