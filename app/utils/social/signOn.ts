import { CONST } from '../constants/Constants';
import { LocalParams } from '../device/LocalParams';
import { DynSTR } from '../placeholders/DynSTR';
import { getAuthorizationEndpoint } from './siteAddresses';
import { ZorvwebUtils } from './ZorvwebUtils';

const { TOKEN_KEY, TOKE_EXPIRATION } = CONST.ZORVWEB_SSO_KEYS;
const LONGEST_SIGN_ON_MS = 15_000;

/** An address is enough: whether the credential holds is for the site to say. */
export const isLoggedIn = (): boolean => !!(DynSTR.get_UserEmail() || LocalParams.getParam(CONST.VARIABLE.USER_EMAIL));

/** Asks the companion site for a token, and stores it. Undefined when the site grants none; rejects when the request fails. */
export async function authorizeUser(): Promise<string | undefined> {
  const email = DynSTR.get_UserEmail();
  const response = await fetch(getAuthorizationEndpoint(), {
    headers: proofOf(email, await DynSTR.get_UserPassword()),
    // Otherwise a refusal would bring up the browser's own box for a password.
    credentials: 'omit',
    cache: 'no-store',
    signal: AbortSignal.timeout(LONGEST_SIGN_ON_MS),
  });
  if (!response.ok) throw new Error(`status ${response.status}`);
  const answer = await response.json();
  const token: unknown = answer?.[TOKEN_KEY];
  if (typeof token !== 'string' || !token || !answer[TOKE_EXPIRATION]) return undefined;
  // The learner may have logged out while the site was thinking.
  if (email !== DynSTR.get_UserEmail()) return undefined;
  await ZorvwebUtils.storeToken(token);
  return token;
}

function proofOf(email: string, credential: string): HeadersInit {
  if (!email || !credential) return {};
  const bytes = new TextEncoder().encode(`${email}:${credential}`);
  return { Authorization: `Basic ${btoa(String.fromCharCode(...bytes))}` };
}
