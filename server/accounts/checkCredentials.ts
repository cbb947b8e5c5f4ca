import { createHmac, timingSafeEqual } from 'node:crypto';
import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { clock } from '../../app/platform/clock';
import { Door } from '../base/Door';
import type { Run } from '../store/Store';
import { serverStore } from '../store/serverStore';
import { type Account, createAccount, findAccount, lockAccount } from './accounts';
import { isPassword } from './passwords';
import { isTokenOf, TOKEN_PREFIX } from './tokens';

export const COMPANION_PREFIX = 'email_hash:';

const door = new Door();

const MOST_WRONG_PASSWORDS = 10;
const WRONG_PASSWORDS_COUNT_MS = 15 * 60_000;

/** `token` is there when that was the credential. */
export type SignedIn = Account & { isByPassword: boolean; token?: string };

export const refusedCredentials = () => new HTTPException(401, { message: 'The credentials are refused.' });

/** The one check of a password, a token or the companion site's word. Rejects with 401, or with 429 after too many wrong passwords. */
export async function checkCredentials(c: Context, address: string, credential: string): Promise<SignedIn> {
  // PostgreSQL fails on a text with a zero in it.
  if (!address || !credential || address.includes('\0')) throw refusedCredentials();
  const check = credential.startsWith(TOKEN_PREFIX) ? byToken : credential.startsWith(COMPANION_PREFIX) ? byCompanion : byPassword;
  const account = await check(address.toLowerCase(), credential, c);
  if (!account) throw refusedCredentials();
  return { ...account, isByPassword: check === byPassword, token: check === byToken ? credential : undefined };
}

/** Rejects with 401 when the credential has ended since its check: a sender can hold a body back for minutes, and so outlast a reset. */
export async function lockSignedIn(run: Run, { uid, isByPassword, password_hash, token }: SignedIn): Promise<Account> {
  const account = await lockAccount(run, uid);
  if (!account || (isByPassword && account.password_hash !== password_hash)) throw refusedCredentials();
  if (token && !(await isTokenOf(run, uid, token))) throw refusedCredentials();
  return account;
}

const byToken = (address: string, token: string) =>
  serverStore.transaction(async (run) => {
    const account = await findAccount(run, address);
    return account && (await isTokenOf(run, account.uid, token)) ? account : undefined;
  });

/** The companion site vouches for its users, who need not have an account yet. */
async function byCompanion(address: string, credential: string): Promise<Account | undefined> {
  const secret = process.env.COMPANION_SECRET;
  const hex = credential.slice(COMPANION_PREFIX.length);
  if (!secret || !/^[\da-f]{64}$/i.test(hex)) return undefined;
  if (!timingSafeEqual(Buffer.from(hex, 'hex'), createHmac('sha256', secret).update(address).digest())) return undefined;
  return serverStore.transaction(async (run) => (await createAccount(run, address, null)) ?? findAccount(run, address));
}

async function byPassword(address: string, password: string, c: Context): Promise<Account | undefined> {
  const account = await serverStore.transaction(async (run) => {
    const found = await findAccount(run, address);
    if (found) await refuseGuessing(run, found.uid);
    return found;
  });
  if (!account) return undefined;
  const isRight = await door.pass([c], () => isPassword(password, account.password_hash), account.uid);
  return serverStore.transaction(async (run) => {
    // Guesses that were sent all at once have passed the first look together.
    await lockAccount(run, account.uid);
    await refuseGuessing(run, account.uid);
    if (!isRight) await countWrongPassword(run, account.uid);
    return isRight ? account : undefined;
  });
}

const countedSince = () => clock.now() - WRONG_PASSWORDS_COUNT_MS;

async function refuseGuessing(run: Run, uid: number): Promise<void> {
  const wrong = await run('SELECT 1 FROM wrong_passwords WHERE uid = ? AND time > ?', [uid, countedSince()]);
  if (wrong.length >= MOST_WRONG_PASSWORDS) throw new HTTPException(429, { message: 'Too many wrong passwords.' });
}

async function countWrongPassword(run: Run, uid: number): Promise<void> {
  await run('DELETE FROM wrong_passwords WHERE uid = ? AND time <= ?', [uid, countedSince()]);
  await run('INSERT INTO wrong_passwords (uid, time) VALUES (?, ?)', [uid, clock.now()]);
}
