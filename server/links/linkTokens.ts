import { clock } from '../../app/platform/clock';
import { type Account, lockAccount } from '../accounts/accounts';
import { drawSecret, hashOf } from '../accounts/tokens';
import { declareTables } from '../store/declareTables';
import type { Run } from '../store/Store';

declareTables('links', [
  'CREATE TABLE links (token_hash TEXT PRIMARY KEY, uid BIGINT NOT NULL, purpose TEXT NOT NULL, ends BIGINT NOT NULL)',
  'CREATE INDEX links_of_account ON links (uid)',
]);

const HOUR_MS = 60 * 60_000;
const LIFE_MS = { reset: HOUR_MS, verify: 24 * HOUR_MS };

export type Purpose = keyof typeof LIFE_MS;

export async function issueLinkToken(run: Run, uid: number, purpose: Purpose): Promise<string> {
  const token = drawSecret();
  await run('DELETE FROM links WHERE uid = ? AND ends <= ?', [uid, clock.now()]);
  await run('INSERT INTO links VALUES (?, ?, ?, ?)', [hashOf(token), uid, purpose, clock.now() + LIFE_MS[purpose]]);
  return token;
}

/** Answers nothing when the link is dead. */
export async function accountOfLink(run: Run, token: string, purpose: Purpose): Promise<Account | undefined> {
  const sql = 'SELECT accounts.* FROM links JOIN accounts USING (uid) WHERE token_hash = ? AND purpose = ? AND ends > ?';
  return (await run<Account>(sql, [hashOf(token), purpose, clock.now()]))[0];
}

/** Ends the link, and the account's others of that purpose. Answers nothing when it was dead. */
export async function spendLink(run: Run, token: string, purpose: Purpose): Promise<Account | undefined> {
  const account = await accountOfLink(run, token, purpose);
  if (!account) return undefined;
  await lockAccount(run, account.uid);
  // Of two requests at once, the second finds its link gone after the lock.
  if (!(await accountOfLink(run, token, purpose))) return undefined;
  await run('DELETE FROM links WHERE uid = ? AND purpose = ?', [account.uid, purpose]);
  return account;
}
