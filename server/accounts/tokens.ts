import { createHash, randomBytes } from 'node:crypto';
import type { Run } from '../store/Store';

export const TOKEN_PREFIX = 'token:';

/** A token is long and random, so a fast hash is enough. */
export const hashOf = (token: string) => createHash('sha256').update(token).digest('hex');

export const drawSecret = () => randomBytes(32).toString('base64url');

/** Stands for the account's password until that changes. */
export async function issueToken(run: Run, uid: number): Promise<string> {
  const token = TOKEN_PREFIX + drawSecret();
  await run('INSERT INTO tokens (token_hash, uid) VALUES (?, ?)', [hashOf(token), uid]);
  return token;
}

export const isTokenOf = async (run: Run, uid: number, token: string): Promise<boolean> =>
  (await run('SELECT 1 FROM tokens WHERE token_hash = ? AND uid = ?', [hashOf(token), uid])).length > 0;
