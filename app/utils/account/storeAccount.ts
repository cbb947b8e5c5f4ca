import { User } from '../../models/User';
import { CONST } from '../constants/Constants';
import { LocalParams } from '../device/LocalParams';
import { Session } from '../learning/Session';
import { DynSTR } from '../placeholders/DynSTR';
import type { AuthMethod } from '../placeholders/dynstr/account';
import { DBSync } from '../sync/DBSync';
import { forgetLastSync } from '../sync/sendRest';
import { CachedVariable } from '../variables/CachedVariable';
import { VariableScope } from '../variables/VariableScope';

const { USER_ID, CHANGE_EMAIL_PROCEDURE } = CONST.VARIABLE;

/** Without a method, the password was typed. Only a creation knows the `uid`; otherwise the first sync brings it. */
export type Account = { email: string; password: string; method?: AuthMethod; uid?: number };

/** The settings leave it when the learner asks for a change of account. */
type PendingChange = { old_email: string; change_date: string };

/** Makes an account that the server has accepted the one of this device. No progress is removed: the next sync sends it there. */
export async function storeAccount(account: Account): Promise<void> {
  // The answer to a sync of the earlier account must not be taken for one of this.
  while (DBSync.syncing) await DBSync.whenFree();
  const isAnother = DynSTR.get_UserEmail() !== account.email;
  await storeCredentials(account);
  if (isAnother) forgetLastSync();
  if (account.uid) await CachedVariable.set(USER_ID, account.uid);
  else if (isAnother) await CachedVariable.remove(USER_ID);
  await recordChange(account.email);
  User.setDefaultEmail(account.email);
  Session.isLoggedIn = true;
  DBSync.init(false);
}

/** All or none: one person's address must never go out with another's password. */
async function storeCredentials({ email, password, method }: Account): Promise<void> {
  const earlierPassword = await DynSTR.get_UserPassword();
  await DynSTR.set_UserPassword(password);
  try {
    await DynSTR.set_UserEmail(email);
  } catch (error) {
    // A browser that refuses to keep the address still has it until the next load.
    if (DynSTR.get_UserEmail() !== email) {
      await DynSTR.set_UserPassword(earlierPassword);
      throw error;
    }
  }
  DynSTR.set_AuthMethod(method ?? '');
}

/** The variable is synced, so the server learns where the account came from. A login to the old address leaves the change pending. */
async function recordChange(email: string): Promise<void> {
  const pending = pendingChange();
  if (!pending || pending.old_email === email) return;
  await CachedVariable.set(CHANGE_EMAIL_PROCEDURE, `${pending.old_email};${email};${pending.change_date}`, VariableScope.USER_SCOPE);
  LocalParams.removeParam(CONST.PARAM_CHANGE_EMAIL_PROCEDURE);
}

function pendingChange(): PendingChange | null {
  try {
    return JSON.parse(`${LocalParams.getParam(CONST.PARAM_CHANGE_EMAIL_PROCEDURE)}`);
  } catch {
    return null;
  }
}
