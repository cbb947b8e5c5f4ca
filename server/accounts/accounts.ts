import { randomInt } from 'node:crypto';
import type { Language } from '../base/languages';
import { declareTables } from '../store/declareTables';
import type { Run } from '../store/Store';

declareTables('accounts', [
  // `step` counts the writes to the account's synced rows.
  'CREATE TABLE accounts (uid BIGINT PRIMARY KEY, address TEXT NOT NULL UNIQUE, password_hash TEXT, step BIGINT NOT NULL DEFAULT 0)',
  'CREATE TABLE tokens (token_hash TEXT PRIMARY KEY, uid BIGINT NOT NULL)',
  'CREATE INDEX tokens_of_account ON tokens (uid)',
  'CREATE TABLE wrong_passwords (uid BIGINT NOT NULL, time BIGINT NOT NULL)',
  'CREATE INDEX wrong_passwords_of_account ON wrong_passwords (uid)',
  'ALTER TABLE accounts ADD COLUMN language TEXT',
  // 1 once the owner of the address has shown that it is theirs.
  'ALTER TABLE accounts ADD COLUMN verified BIGINT NOT NULL DEFAULT 0',
]);

export type Account = {
  uid: number;
  address: string;
  password_hash: string | null;
  step: number;
  language: Language | null;
  verified: number;
  /** What its synced rows take: see `storeRows`. */
  synced_bytes: number;
};

/** The two engines count ids in different words; a drawn one needs neither. */
const drawUid = () => randomInt(1, 2 ** 48);

export const findAccount = async (run: Run, address: string): Promise<Account | undefined> =>
  (await run<Account>('SELECT * FROM accounts WHERE address = ?', [address.toLowerCase()]))[0];

/** Answers nothing when the address has an account. The hash comes from `hashPassword`, before the transaction. */
export async function createAccount(
  run: Run,
  address: string,
  passwordHash: string | null,
  language?: Language,
): Promise<Account | undefined> {
  const sql =
    'INSERT INTO accounts (uid, address, password_hash, language) VALUES (?, ?, ?, ?) ON CONFLICT (address) DO NOTHING RETURNING *';
  return (await run<Account>(sql, [drawUid(), address.toLowerCase(), passwordHash, language ?? null]))[0];
}

/** The account as it is now. Other transactions that lock it wait until this one has ended. */
export const lockAccount = async (run: Run, uid: number): Promise<Account | undefined> =>
  (await run<Account>('UPDATE accounts SET step = step WHERE uid = ? RETURNING *', [uid]))[0];

/** Answers how much the account's synced rows take now. */
export const growAccount = async (run: Run, uid: number, bytes: number): Promise<number> =>
  (await run<Account>('UPDATE accounts SET synced_bytes = synced_bytes + ? WHERE uid = ? RETURNING synced_bytes', [bytes, uid]))[0]
    ?.synced_bytes ?? 0;

/** Ends all tokens, and the count of wrong passwords. */
export async function changePassword(run: Run, uid: number, passwordHash: string | null): Promise<void> {
  await run('UPDATE accounts SET password_hash = ? WHERE uid = ?', [passwordHash, uid]);
  await run('DELETE FROM tokens WHERE uid = ?', [uid]);
  await run('DELETE FROM wrong_passwords WHERE uid = ?', [uid]);
}

export const markVerified = (run: Run, uid: number) => run('UPDATE accounts SET verified = 1 WHERE uid = ?', [uid]);
