import { User } from '../../models/User';
import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Session } from '../learning/Session';
import { DynSTR } from '../placeholders/DynSTR';
import { AUTH_METHOD_KEY } from '../placeholders/dynstr/account';
import { ZorvwebUtils } from '../social/ZorvwebUtils';
import { DBSync } from '../sync/DBSync';
import { forgetLastSync, sendRest } from '../sync/sendRest';
import { forgetPerson } from './forgetPerson';

const OF_THE_PERSON = [
  CONST.VARIABLE.USER_EMAIL,
  AUTH_METHOD_KEY,
  CONST.PARAM_PRIVACY_TERMS_CONSENT,
  CONST.PARAM_NEWSLETTER_CONSENT,
  CONST.PARAM_USER_EMAIL_VERIFIED,
  CONST.PARAM_CHANGE_EMAIL_PROCEDURE,
];

/**
 * Logs this device out, in all its courses. The progress stays; names and consents do not. It never waits for the network: what is
 * unsent goes out meanwhile, and no answer does anything. When it rejects, the account may still be there.
 */
export async function forgetAccount(): Promise<void> {
  // The secrets first: a device that shows no address must not hold any.
  await Promise.all([DynSTR.set_UserPassword(''), ZorvwebUtils.removeToken()]);
  // From here on the next start is logged out, and forgets the person if this page does not come to it.
  // In the companion site's frame these are the plain app's, which may be signed in to another account.
  if (!Device.isWebPlatform) OF_THE_PERSON.forEach(LocalParams.removeParam);
  // What was done before the log-out still belongs to the account.
  sendRest().catch((error) => Logger.debug(`Not sent: ${error}`));
  forgetLastSync();
  // Both begin at once: an answer is written before the person is forgotten, or not at all.
  await Promise.all([forgetPerson(), DynSTR.set_UserEmail('')]);
  User.setDefaultEmail('');
  Session.isLoggedIn = false;
  DBSync.init(false);
}
