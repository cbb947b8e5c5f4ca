import { secrets } from '../../../platform/secrets';
import { storage } from '../../../platform/storage';
import { CONST } from '../../constants/Constants';
import { Device } from '../../device/Device';
import { LocalParams } from '../../device/LocalParams';
import { Localization } from '../../localization/Localization';
import { CachedVariable } from '../../variables/CachedVariable';
import { VariableScope } from '../../variables/VariableScope';

// What the learner signs in with on this device. The companion site's frame shares the browser's storage with the plain app,
// which may be signed in to another account: it leaves alone what is kept there.

const { USER_EMAIL } = CONST.VARIABLE;
const PASSWORD = 'userPassword';
/** On the device from a sign-in to the next log-out. */
export const AUTH_METHOD_KEY = 'authMethod';

export type AuthMethod = (typeof CONST.AUTH_METHOD)[keyof typeof CONST.AUTH_METHOD];

/** Empty without an account. An iPhone also knows the address that only this device has. */
export function get_UserEmail(): string {
  const email = CachedVariable.get(USER_EMAIL) || (Device.isIOS && !Device.isWebPlatform && LocalParams.getParam(USER_EMAIL));
  return email ? `${email}` : '';
}

/** An empty address removes the stored one. The companion site's token goes with the account that it was granted to. */
export async function set_UserEmail(email: string): Promise<void> {
  const isAnother = email !== get_UserEmail();
  if (email) {
    await CachedVariable.set(USER_EMAIL, email, VariableScope.APP_SCOPE, Localization.getAppVersion());
    if (!Device.isWebPlatform) LocalParams.setParam(USER_EMAIL, email);
  } else {
    await CachedVariable.remove(USER_EMAIL);
    if (!Device.isWebPlatform) LocalParams.removeParam(USER_EMAIL);
  }
  if (isAnother) await secrets.remove(CONST.ZORVWEB_SSO_KEYS.PARAM_TOKEN);
}

/** The password, or what stands for one after another way to sign in. Empty when there is none. */
export async function get_UserPassword(): Promise<string> {
  const readable = !Device.isWebPlatform && storage.get(PASSWORD);
  // Older versions left it where everyone can read it.
  if (readable) await set_UserPassword(readable);
  return (await secrets.get(PASSWORD)) ?? '';
}

/** An empty password removes the stored one. */
export async function set_UserPassword(password: string): Promise<void> {
  if (password) await secrets.set(PASSWORD, password);
  else await secrets.remove(PASSWORD);
  if (!Device.isWebPlatform) storage.remove(PASSWORD);
}

/** For what a server answers to `sent`: a password that was stored or removed since then stays so. */
export const replace_UserPassword = (sent: string, password: string): Promise<void> => secrets.replace(PASSWORD, sent, password);

export function get_AuthMethod(): AuthMethod {
  const stored = LocalParams.getParam(AUTH_METHOD_KEY);
  return Object.values(CONST.AUTH_METHOD).find((method) => method === stored) ?? CONST.AUTH_METHOD.EMAIL;
}

export const set_AuthMethod = (method: AuthMethod | ''): void => LocalParams.setParam(AUTH_METHOD_KEY, method);

/** An address alone can be that of the newsletter. */
export const hasSignedIn = (): boolean => get_UserEmail() !== '' && LocalParams.getParam(AUTH_METHOD_KEY) !== null;
