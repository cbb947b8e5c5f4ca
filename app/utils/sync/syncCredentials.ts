import { Logger } from '../base/Logger';
import { Util } from '../base/Util';
import { CONST } from '../constants/Constants';
import { DynSTR } from '../placeholders/DynSTR';
import { CachedVariable } from '../variables/CachedVariable';
import type { Credentials } from './TableSync';

const { USER_EMAIL } = CONST.VARIABLE;

/** Answers a question to ask later: whether the account of now is still signed in. Without an account, it never is. */
export function noteAccount(): () => boolean {
  const email = DynSTR.get_UserEmail();
  return () => email !== '' && email === DynSTR.get_UserEmail();
}

/** As they are stored now. Null unless both are. */
export async function readCredentials(): Promise<Credentials | null> {
  const email = DynSTR.get_UserEmail();
  // An iPhone can know the address from another course. Before anything is awaited, or it would undo a log-out.
  if (!CachedVariable.get(USER_EMAIL) && Util.isValidEmail(email)) await CachedVariable.set(USER_EMAIL, email);
  const secret = await DynSTR.get_UserPassword();
  return email && secret ? { email, secret } : null;
}

/** An empty secret erases the stored one. A learner who has signed in or out since the request keeps what is there. */
export async function replaceSecret(sent: Credentials | null, secret: string): Promise<void> {
  if (sent?.email !== DynSTR.get_UserEmail()) return;
  await DynSTR.replace_UserPassword(sent.secret, secret).catch((error) => Logger.error(`The credential stays as it was: ${error}`));
}
