import { User } from '../../models/User';
import { Session } from '../learning/Session';
import { DynSTR } from '../placeholders/DynSTR';
import { ZorvwebUtils } from '../social/ZorvwebUtils';
import { DBSync } from '../sync/DBSync';

/** Logs this device out, in all its courses. The progress stays. When it rejects, the account may still be there. */
export async function forgetAccount(): Promise<void> {
  // The secrets first: a device that shows no address must not hold any.
  await Promise.all([DynSTR.set_UserPassword(''), ZorvwebUtils.removeToken()]);
  await DynSTR.set_UserEmail('');
  User.setDefaultEmail('');
  Session.isLoggedIn = false;
  DBSync.init(false);
}
