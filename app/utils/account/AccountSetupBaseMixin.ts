import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { DynSTR } from '../placeholders/DynSTR';
import { accountServer } from './accountServer';

/** What the account form asks of the server. The form itself is `AccountForm`. */
export const AccountSetupBaseMixin = {
  /** Rejects with 401 when the password is not that of the address, or the address has no account. */
  async verifyCredentials(account: string, password: string): Promise<void> {
    await accountServer.post('verifyCredentials', { account, password });
  },

  /** Answers the new account's id, if the server names one. Rejects with 400 when the address has an account. */
  async createAccountOnServer(account: string, password: string): Promise<number | undefined> {
    const isWelcomed =
      !Localization.LOCALIZED.IS_EMAIL_VERIFICATION_MANDATORY && LocalParams.getParam(CONST.PARAM_NEWSLETTER_CONSENT) === true;
    const answer = await accountServer.post('createAccount', {
      account,
      password,
      platform: Device.isNativeShell ? DynSTR.get_DevicePlatform() : 'web',
      language: DynSTR.get_translationLngCode(),
      isSendWelcomeEmail: `${isWelcomed}`,
    });
    return Number(answer.split(':')[1]) || undefined;
  },

  async requestResetPassword(account: string): Promise<void> {
    await accountServer.post('requestResetPassword', { account });
  },

  async sendEmailVerification(account: string): Promise<void> {
    const { VERSION, TYPE_VERSION, LANGUAGE_ORIGINAL } = Localization.LOCALIZED;
    await accountServer.post('sendEmailVerification', {
      account,
      language: DynSTR.get_translationLngCode(),
      version: VERSION,
      typeVersion: TYPE_VERSION ?? '',
      languageOriginal: LANGUAGE_ORIGINAL,
    });
  },

  /** The device remembers a yes. */
  async isEmailVerified(account: string): Promise<boolean> {
    const isVerified = JSON.parse(await accountServer.get('isEmailVerified', { account })).result === 'YES';
    if (isVerified) LocalParams.setParam(CONST.PARAM_USER_EMAIL_VERIFIED, true);
    return isVerified;
  },
};
