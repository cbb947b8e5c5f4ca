import type { Run } from '../../../platform/sql/SqlEngine';
import { runIn } from './inBulk';
import { changeSyncState } from './syncState';

/** Removes the learner's variables of these names from this database only: the next sync of their account brings them back. */
export async function withdrawVariables(run: Run, names: readonly string[]): Promise<void> {
  await runIn(run, 'DELETE FROM user_variable WHERE name IN', [...names]);
  // As settled, so that no sync tells the account of these deletions.
  await runIn(
    run,
    `INSERT OR REPLACE INTO sync_note (id, row_id, mark, is_foreign)
      SELECT name || '/' || id, id, mark, 0 FROM touched WHERE name = 'user_variable' AND id IN`,
    [...names],
  );
  await changeSyncState(run, { marker: 1 });
}
