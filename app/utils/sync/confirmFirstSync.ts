import { clock } from '../../platform/clock';
import { UI } from '../base/UI';
import { SwitchAppUtils } from '../courses/SwitchAppUtils';
import { STR } from '../localization/STR';

const LOOK_AGAIN_MS = 1000;

/** An iPhone learns the account's courses before its first sync. Where that fails, the learner says whether to go on. */
export async function confirmFirstSync(): Promise<boolean> {
  try {
    if (!SwitchAppUtils.hasExistingAppsInfo()) await SwitchAppUtils.fetchExistingAppsInfo();
    return true;
  } catch {
    const answer = UI.dialog({ message: STR.restoreExistingAppsProgress, btnOK: STR.yesConfirmNowMSG, btnNO: STR.Cancel });
    return (await Promise.race([answer, noDialogLeft()])) === 'ok';
  }
}

/** A question that another dialog has replaced gets no answer, and would hold up every later sync. */
async function noDialogLeft(): Promise<void> {
  do await clock.wait(LOOK_AGAIN_MS);
  while (UI.isDialogOpen());
}
