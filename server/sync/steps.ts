import { randomUUID } from 'node:crypto';
import { clock } from '../../app/platform/clock';
import type { Account } from '../accounts/accounts';
import { declareTables } from '../store/declareTables';
import type { Run } from '../store/Store';

declareTables('syncSteps', [
  // A cursor is the random name of a step. Its number alone would pass with a restored server that has counted on.
  'CREATE TABLE sync_steps (uid BIGINT NOT NULL, step BIGINT NOT NULL, cursor_name TEXT NOT NULL UNIQUE, PRIMARY KEY (uid, step))',
  'CREATE TABLE sync_openings (uid BIGINT NOT NULL, opening TEXT NOT NULL, mark BIGINT NOT NULL, PRIMARY KEY (uid, opening))',
  // When it was first named, in milliseconds.
  'ALTER TABLE sync_openings ADD COLUMN since BIGINT NOT NULL DEFAULT 0',
]);

/** Of an account. A device that comes back with an older cursor sends all its rows again. */
const MOST_STEPS = 20_000;
/** Of an account. No request is under way for as long as it takes to open so many databases. */
const MOST_OPENINGS = 1000;

export type Step = { step: number; cursor: string };

/** The account has to be locked, as for all that follows. */
export async function nextStep(run: Run, account: Account): Promise<Step> {
  const [step, cursor] = [account.step + 1, randomUUID()];
  await run('UPDATE accounts SET step = ? WHERE uid = ?', [step, account.uid]);
  await run('INSERT INTO sync_steps (uid, step, cursor_name) VALUES (?, ?, ?)', [account.uid, step, cursor]);
  await run('DELETE FROM sync_steps WHERE uid = ? AND step <= ?', [account.uid, step - MOST_STEPS]);
  return { step, cursor };
}

/** An account without one gets its first. */
export const lastStep = async (run: Run, account: Account): Promise<Step> => (await findStep(run, account)) ?? nextStep(run, account);

/** The last step of the account as it was read, which need not be locked. */
export const findStep = async (run: Run, { uid, step }: Account): Promise<Step | undefined> =>
  (await run<Step>('SELECT step, cursor_name AS "cursor" FROM sync_steps WHERE uid = ? AND step = ?', [uid, step]))[0];

/** Nothing for a cursor that this account has never had. */
export const stepOfCursor = async (run: Run, uid: number, cursor: string): Promise<number | undefined> =>
  (await run<Step>('SELECT step FROM sync_steps WHERE uid = ? AND cursor_name = ?', [uid, cursor]))[0]?.step;

/** Notes the highest mark of a request, and answers the highest that those before it brought. */
export async function raiseMark(run: Run, uid: number, opening: string, mark: number): Promise<number> {
  const [found] = await run<{ mark: number }>('SELECT mark FROM sync_openings WHERE uid = ? AND opening = ?', [uid, opening]);
  const before = found?.mark ?? 0;
  const sql =
    'INSERT INTO sync_openings (uid, opening, mark, since) VALUES (?, ?, ?, ?) ON CONFLICT (uid, opening) DO UPDATE SET mark = excluded.mark';
  if (mark > before) await run(sql, [uid, opening, mark, clock.now()]);
  if (mark > before && !found) await forgetOpenings(run, uid);
  return before;
}

async function forgetOpenings(run: Run, uid: number): Promise<void> {
  const newest = 'SELECT since FROM sync_openings WHERE uid = ? ORDER BY since DESC LIMIT ?';
  const sql = `DELETE FROM sync_openings WHERE uid = ? AND since < (SELECT min(since) FROM (${newest}) AS newest)`;
  await run(sql, [uid, uid, MOST_OPENINGS]);
}
