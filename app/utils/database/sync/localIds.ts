import type { Run, SqlRow, SqlValue } from '../../../platform/sql/SqlEngine';
import { USER_ID_DELIMITER, USER_TABLES } from '../schema';
import { putRows, runIn } from './inBulk';
import { type Note, newNote, putNotes, readMarks } from './notes';
import { type KeyedTable, mapReferences, REFERENCES } from './references';
import { KEY_PREFIX, type WireRow } from './wire';

/** By key. */
export type LocalIds = Map<string, number>;

const isKey = (value: SqlValue | undefined): value is string => typeof value === 'string' && value.startsWith(KEY_PREFIX);
const withId = ({ table, key, row }: WireRow): SqlRow => ({ ...row, [USER_TABLES[table]]: key });

/** The ids that the keys of these rows have here. A new key gets the next id, unless all that is heard of it is its deletion. */
export async function findLocalIds(run: Run, rows: WireRow[]): Promise<LocalIds> {
  const ids: LocalIds = new Map();
  const living = rows.filter(({ row }) => row);
  for (const table of ['user_category', 'user_card', 'stat'] as const) {
    for (const { key, row_id } of await runIn<Note>(run, 'SELECT key, row_id FROM sync_note WHERE key IN', keysOf(table, rows))) {
      ids.set(key!, Number(row_id));
    }
    const fresh = keysOf(table, living).filter((key) => !ids.has(key));
    for (const { key, row_id } of await reserveIds(run, table, fresh)) ids.set(key!, Number(row_id));
  }
  return ids;
}

/** The row as it is stored here, with its id, which is null where the key has none. */
export function toLocal(wire: WireRow, ids: LocalIds): SqlRow {
  const [idName, own] = [USER_TABLES[wire.table], withId(wire)];
  if (idName !== 'name' && !isKey(wire.key)) own[idName] = Number(wire.key);
  return mapReferences(wire.table, own, (value, { offset, isText }) => {
    if (!isKey(value)) return value;
    if (!ids.has(value)) return null;
    return isText ? `${ids.get(value)! + offset}` : ids.get(value)! + offset;
  });
}

function keysOf(target: KeyedTable, rows: WireRow[]): string[] {
  const values = rows.flatMap(({ table, key, row }) =>
    Object.entries(REFERENCES[table])
      .filter(([, reference]) => reference.target === target)
      .map(([name]) => (name === USER_TABLES[table] ? key : row?.[name])),
  );
  return [...new Set(values.filter(isKey))];
}

/** A row that has come and gone keeps its id from being given out again, also where only a reference to it has arrived. */
async function reserveIds(run: Run, table: KeyedTable, keys: string[]): Promise<Note[]> {
  if (!keys.length) return [];
  const { rows } = await run('SELECT max(seq) AS last FROM sqlite_sequence WHERE name = ?', [table]);
  const first = Math.max(Number(rows[0]!.last), table === 'user_card' ? USER_ID_DELIMITER : 0) + 1;
  const last = first + keys.length - 1;
  await putRows(run, table, table === 'stat' ? ['id', 'name'] : ['id'], [{ id: last, name: '' }]);
  await run(`DELETE FROM ${table} WHERE id = ?`, [last]);
  const { mark } = (await readMarks(run, table, [last])).get(last)!;
  const notes = keys.map((key, i) => ({ ...newNote(table, first + i), key, mark, is_foreign: 1 }));
  await putNotes(run, notes);
  return notes;
}
