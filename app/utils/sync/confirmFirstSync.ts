import { askOrLose } from '../base/askOrLose';
import { SwitchAppUtils } from '../courses/SwitchAppUtils';
import { STR } from '../localization/STR';

/** An iPhone learns the account's courses before its first sync. Where that fails, the learner says whether to go on. */
export async function confirmFirstSync(): Promise<boolean> {
  try {
    if (!SwitchAppUtils.hasExistingAppsInfo()) await SwitchAppUtils.fetchExistingAppsInfo();
    return true;
  } catch {
    const answer = await askOrLose({ message: STR.restoreExistingAppsProgress, btnOK: STR.yesConfirmNowMSG, btnNO: STR.Cancel });
    return answer === 'ok';
  }
}
