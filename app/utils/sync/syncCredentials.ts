import { Logger } from '../base/Logger';
import { Util } from '../base/Util';
import { CONST } from '../constants/Constants';
import { DynSTR } from '../placeholders/DynSTR';
import { CachedVariable } from '../variables/CachedVariable';
import type { Credentials } from './TableSync';

/** As they are stored now. Null unless both are. */
export async function readCredentials(): Promise<Credentials | null> {
  const [email, secret] = [DynSTR.get_UserEmail(), await DynSTR.get_UserPassword()];
  // An iPhone can know the address from another course.
  if (!CachedVariable.get(CONST.VARIABLE.USER_EMAIL) && Util.isValidEmail(email)) await DynSTR.set_UserEmail(email);
  return email && secret ? { email, secret } : null;
}

/** An empty secret erases the stored one. A learner who has signed in or out since the request keeps what is there. */
export async function replaceSecret(sent: Credentials | null, secret: string): Promise<void> {
  if (sent?.email !== DynSTR.get_UserEmail()) return;
  await DynSTR.replace_UserPassword(sent.secret, secret).catch((error) => Logger.error(`The credential stays as it was: ${error}`));
}
