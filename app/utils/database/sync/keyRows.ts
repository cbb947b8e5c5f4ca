import { DBSQL } from '../DBSQL';
import { keyedNotes } from './readOutgoing';
import { REFERENCES } from './references';

/**
 * Gives a key to each row that has none yet. A phone whose data is copied onto another one takes the keys along: an account then gets
 * these rows once, whichever of the two sends them. Figures of 0 are never sent, and stay without.
 */
export const keyRows = (): Promise<void> =>
  DBSQL.transaction(async (run) => {
    for (const table of ['user_category', 'user_card', 'stat'] as const) {
      const { rows } = await run(
        `SELECT id FROM ${table} WHERE id > ? ${table === 'stat' ? "AND value <> '0'" : ''}
          AND NOT EXISTS (SELECT 1 FROM sync_note WHERE sync_note.id = '${table}/' || ${table}.id)`,
        [REFERENCES[table].id!.above],
      );
      const ids = rows.map(({ id }) => Number(id));
      if (ids.length) await keyedNotes(run, table, ids);
    }
  });
