import { mask } from '../../platform/mask';
import { STR } from '../../utils/localization/STR';

/** Holds the app back until the work has ended, however it does. The mask takes the focus from the control, so it is given back. */
export async function whileBusy<T>(work: () => Promise<T>, text = STR.whileLoadingCaption, limitMs?: number): Promise<T> {
  const control = document.activeElement;
  mask.busy(text, limitMs);
  try {
    return await work();
  } finally {
    mask.idle();
    if (control instanceof HTMLElement) control.focus({ preventScroll: true });
  }
}
