import { User } from '../../models/User';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Session } from '../learning/Session';
import { DynSTR } from '../placeholders/DynSTR';
import { AUTH_METHOD_KEY } from '../placeholders/dynstr/account';
import { ZorvwebUtils } from '../social/ZorvwebUtils';
import { DBSync } from '../sync/DBSync';
import { forgetPerson } from './forgetPerson';

const OF_THE_PERSON = [
  AUTH_METHOD_KEY,
  CONST.PARAM_PRIVACY_TERMS_CONSENT,
  CONST.PARAM_NEWSLETTER_CONSENT,
  CONST.PARAM_USER_EMAIL_VERIFIED,
  CONST.PARAM_CHANGE_EMAIL_PROCEDURE,
];

/**
 * Logs this device out, in all its courses. The progress stays; names and consents do not. When it rejects, the account may still
 * be there.
 */
export async function forgetAccount(): Promise<void> {
  // Its answer would bring back what is forgotten here, for the next person.
  while (DBSync.syncing) await DBSync.whenFree();
  // The secrets first: a device that shows no address must not hold any.
  await Promise.all([DynSTR.set_UserPassword(''), ZorvwebUtils.removeToken()]);
  await forgetPerson();
  await DynSTR.set_UserEmail('');
  // In the companion site's frame these are the plain app's, which may be signed in to another account.
  if (!Device.isWebPlatform) OF_THE_PERSON.forEach(LocalParams.removeParam);
  User.setDefaultEmail('');
  Session.isLoggedIn = false;
  DBSync.init(false);
}
