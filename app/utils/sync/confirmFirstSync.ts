import { UI } from '../base/UI';
import { restoreAppsInfo } from '../courses/restoreAppsInfo';
import { hasExistingAppsInfo } from '../courses/userApps';
import { STR } from '../localization/STR';
import { noteAccount } from './syncCredentials';

/** An iPhone learns the account's courses before its first sync. Where that fails, the learner says whether to go on. */
export async function confirmFirstSync(): Promise<boolean> {
  const isSignedIn = noteAccount();
  try {
    if (!hasExistingAppsInfo()) await restoreAppsInfo();
    return true;
  } catch {
    if (!isSignedIn()) return false;
    const question = { message: STR.restoreExistingAppsProgress, btnOK: STR.yesConfirmNowMSG, btnNO: STR.Cancel };
    return (await UI.ask(question, { isAwaited: true })) === 'ok';
  }
}
