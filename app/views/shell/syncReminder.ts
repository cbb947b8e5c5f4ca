import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { LocalParams } from '../../utils/device/LocalParams';
import { STR } from '../../utils/localization/STR';
import { DialogBox } from './DialogBox';

/** Tells a learner without an account that the progress is on this device alone. The device remembers that it was said. */
export async function showSyncReminder(): Promise<void> {
  LocalParams.setParam(CONST.TRIGGER_EVENTS.SYNC_REMINDER, true);
  const answer = await DialogBox.show({
    title: STR.syncReminderTitle,
    message: STR.syncReminderBody,
    btnOK: STR.syncReminderButton,
    showCloseButton: true,
  });
  if (answer === 'ok') ZORV.trigger('gotoURL', 'accountSetup/link');
}
