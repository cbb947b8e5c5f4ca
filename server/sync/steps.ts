import { randomUUID } from 'node:crypto';
import type { Account } from '../accounts/accounts';
import { declareTables } from '../store/declareTables';
import type { Run } from '../store/Store';

declareTables('syncSteps', [
  // A cursor is the random name of a step. Its number alone would pass with a restored server that has counted on.
  'CREATE TABLE sync_steps (uid BIGINT NOT NULL, step BIGINT NOT NULL, cursor_name TEXT NOT NULL UNIQUE, PRIMARY KEY (uid, step))',
  'CREATE TABLE sync_openings (uid BIGINT NOT NULL, opening TEXT NOT NULL, mark BIGINT NOT NULL, PRIMARY KEY (uid, opening))',
]);

export type Step = { step: number; cursor: string };

/** The account has to be locked, as for all that follows. */
export async function nextStep(run: Run, account: Account): Promise<Step> {
  const [step, cursor] = [account.step + 1, randomUUID()];
  await run('UPDATE accounts SET step = ? WHERE uid = ?', [step, account.uid]);
  await run('INSERT INTO sync_steps (uid, step, cursor_name) VALUES (?, ?, ?)', [account.uid, step, cursor]);
  return { step, cursor };
}

/** An account without one gets its first. */
export async function lastStep(run: Run, account: Account): Promise<Step> {
  const sql = 'SELECT step, cursor_name AS "cursor" FROM sync_steps WHERE uid = ? AND step = ?';
  return (await run<Step>(sql, [account.uid, account.step]))[0] ?? nextStep(run, account);
}

/** Nothing for a cursor that this account has never had. */
export const stepOfCursor = async (run: Run, uid: number, cursor: string): Promise<number | undefined> =>
  (await run<Step>('SELECT step FROM sync_steps WHERE uid = ? AND cursor_name = ?', [uid, cursor]))[0]?.step;

/** Notes the highest mark of a request, and answers the highest that those before it brought. */
export async function raiseMark(run: Run, uid: number, opening: string, mark: number): Promise<number> {
  const [found] = await run<{ mark: number }>('SELECT mark FROM sync_openings WHERE uid = ? AND opening = ?', [uid, opening]);
  const before = found?.mark ?? 0;
  const sql =
    'INSERT INTO sync_openings (uid, opening, mark) VALUES (?, ?, ?) ON CONFLICT (uid, opening) DO UPDATE SET mark = excluded.mark';
  if (mark > before) await run(sql, [uid, opening, mark]);
  return before;
}
