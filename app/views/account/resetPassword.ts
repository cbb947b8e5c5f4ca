import { noAccountTemplate } from '../../../templates/account/noAccountTemplate';
import { AccountManager } from '../../utils/account/AccountManager';
import { AccountSetupBaseMixin } from '../../utils/account/AccountSetupBaseMixin';
import type { DialogText } from '../../utils/base/DialogParams';
import { Util } from '../../utils/base/Util';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { Analytics } from '../../utils/native/Analytics';
import { failureText } from './Refusal';

/** Has the mail with the link sent. Answers what the learner is to be told, whatever became of it. */
export async function resetPassword(email: string): Promise<DialogText> {
  if (!Util.isValidEmail(email)) return STR.emailNotValid;
  if (!Device.isOnline()) return STR.needConnectionForThisAction;
  try {
    if (!(await AccountManager.isAccountExists(email))) return noAccountTemplate(email);
  } catch (error) {
    return failureText(error);
  }
  Analytics.trackEvent('account', 'passwordReset', '', 1);
  return AccountSetupBaseMixin.requestResetPassword(email).then(
    () => STR.pwdResetMailDesc,
    (error) => failureText(error, STR.pwdResetFailDesc),
  );
}
