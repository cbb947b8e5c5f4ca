import { DynSTR } from '../placeholders/DynSTR';
import type { AuthMethod } from '../placeholders/dynstr/account';
import { accountServer, RequestError } from './accountServer';
import { storeAccount } from './storeAccount';

/** Either can be empty. */
export type UserInfo = { email: string; firstName: string };

/** A way to sign in without a typed password. */
export interface ThirdPartyAccount {
  /** Stores the account, and answers whether the server has just created it. A failure leaves the stored one as it was. */
  login(): Promise<boolean>;
  /** Of the last sign-in. */
  getUserInfo(): UserInfo;
}

export const SIGN_IN_FAILURE = { STATUS: 1, LOGOUT: 2, INTERRUPTED: 3, PROFILE: 4, TOKEN: 5, SERVER: 6, MISSING_EMAIL: 'MISSING_EMAIL' };

/** Its message is fit for the log. */
export class SignInError extends Error {
  constructor(
    readonly code: number | string,
    message: string,
  ) {
    super(message);
  }
}

type Proof = { type: 'facebook' | 'apple'; token: string; identityToken?: string };
type Answer = { result?: string; generatedPassword?: string; newAccount?: string; email?: string };

/** Trades a provider's proof for the account, and stores it. The server names the address: it does not go by the one that was sent. */
export async function signInWithProof(proof: Proof, method: AuthMethod, sentEmail: string): Promise<{ email: string; isNew: boolean }> {
  const { result, generatedPassword: password, newAccount, email } = await getServerCredentials(proof, sentEmail);
  if (result !== 'OK' || !password || !email)
    throw new SignInError(SIGN_IN_FAILURE.SERVER, `Error: getting server credentials 1 (${result})`);
  await storeAccount({ email, password, method });
  return { email, isNew: newAccount === 'true' };
}

async function getServerCredentials(proof: Proof, email: string): Promise<Answer> {
  const fields = { ...proof, language: DynSTR.get_translationLngCode(), app_name: DynSTR.get_AppName() };
  try {
    return JSON.parse(await accountServer.post(`setupThirdPartyAccount?email=${encodeURIComponent(email)}`, fields));
  } catch (error) {
    // The parser's own message would quote the answer.
    const reason = error instanceof RequestError ? error.message : 'no JSON';
    throw new SignInError(SIGN_IN_FAILURE.SERVER, `Error: getting server credentials 2 (${reason})`);
  }
}
