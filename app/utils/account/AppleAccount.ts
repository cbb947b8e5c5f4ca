/*
 * Signs in with Apple: the plugin's answer becomes a proof, signInWithProof trades it for the
 * stored account, and the name and address stay in memory for getUserInfo until logout.
 */
import { appleSignIn } from '../../platform/appleSignIn';
import { settings } from '../../platform/settings';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { SIGN_IN_FAILURE, SignInError, signInWithProof, type ThirdPartyAccount, type UserInfo } from './ThirdPartyAccount';

const NOBODY: UserInfo = { email: '', firstName: '' };

let userInfo = NOBODY;

export const AppleAccount = {
  isAvailable: (): boolean => Device.isIOS13orSuperiorVersion && appleSignIn.isAvailable(),

  async login(): Promise<boolean> {
    const { user, idToken, email: given, givenName } = await appleSignIn.signIn();
    // An address or a user id is enough to go on; only when both are missing does the sign-in stop
    // here.
    if (!given && !user) throw new SignInError(SIGN_IN_FAILURE.MISSING_EMAIL, 'Apple has named nobody');
    const proof = { type: 'apple', token: user ?? '', identityToken: idToken } as const;
    const sent = emailIn(idToken) || given || settings.applePlaceholderEmail;
    const { email, isNew } = await signInWithProof(proof, CONST.AUTH_METHOD.APPLE, sent);
    // Set last, so a sign-in that fails earlier leaves the previous user's details in place.
    userInfo = { email, firstName: givenName ?? '' };
    return isNew;
  },

  getUserInfo: (): UserInfo => userInfo,

  /** Apple has no such thing: only the app forgets. */
  logout(): void {
    userInfo = NOBODY;
  },
} satisfies ThirdPartyAccount & Record<string, unknown>;

/** Apple gives the address only at the first sign-in, but its token has it later too. */
function emailIn(identityToken: string): string | undefined {
  try {
    // The middle part of the token is base64url, while atob knows only + and / for the last two
    // characters.
    return JSON.parse(atob(identityToken.split('.')[1]!.replaceAll('-', '+').replaceAll('_', '/'))).email;
  } catch {
    // A token that cannot be read is no failure: login then takes the next address in its list.
    return undefined;
  }
}
