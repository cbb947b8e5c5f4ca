import { errorCode } from '../../platform/phonePlugin';
import { AppleAccount } from '../../utils/account/AppleAccount';
import { FacebookAccount } from '../../utils/account/FacebookAccount';
import { SIGN_IN_FAILURE, SignInError, type UserInfo } from '../../utils/account/ThirdPartyAccount';
import { Logger } from '../../utils/base/Logger';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { DialogBox } from '../shell/DialogBox';
import type { LoadingState } from './LoadingState';
import type { Refusal } from './Refusal';

/** Has stored the account when it answers who signed in. Never rejects. */
export type ProviderSignIn = (loading: LoadingState) => Promise<(UserInfo & { isNewAccount: boolean }) | Refusal>;

export const signInWithApple: ProviderSignIn = async (loading) => {
  try {
    return { isNewAccount: await AppleAccount.login(), ...AppleAccount.getUserInfo() };
  } catch (error) {
    if (errorCode(error) === SIGN_IN_FAILURE.MISSING_EMAIL)
      void loading.ask({ title: STR.loginWithAppleError, message: STR.appleSigninEmailRequired });
    const text = `${STR.loginWithAppleError} (EMAIL)`;
    Logger.error(`${text}: ${error instanceof SignInError ? error.message : errorCode(error)}`);
    return { text, about: 'apple' };
  }
};

export const signInWithFacebook: ProviderSignIn = async (loading) => {
  const warnOfPopUp = () => Device.isWeb && void loading.ask({ message: STR.facebookPopupBlockedWarning });
  const stop = FacebookAccount.once('user-flow-started', warnOfPopUp);
  try {
    return { isNewAccount: await FacebookAccount.login(), ...FacebookAccount.getUserInfo() };
  } catch (error) {
    Logger.error(`${error}`);
    const code = error instanceof SignInError ? error.code : SIGN_IN_FAILURE.SERVER;
    return { text: code === SIGN_IN_FAILURE.INTERRUPTED ? STR.facebookLoginInterruptedError : `${STR.loginWithFacebookError} (${code})` };
  } finally {
    stop();
    if (Device.isWeb) DialogBox.hide();
  }
};
