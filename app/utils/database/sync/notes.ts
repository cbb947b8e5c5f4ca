import type { Run, SqlRow } from '../../../platform/sql/SqlEngine';
import { USER_TABLES } from '../schema';
import { putRows, runIn } from './inBulk';
import type { UserTable } from './wire';

export type RowId = string | number;

/** What the sync knows of one row. It outlives the row, whose deletion an emptied server has to hear of again. */
export type Note = {
  /** "table/id". */
  id: string;
  row_id: RowId;
  /** Only where the id is this device's own. */
  key: string | null;
  /** The last one received, as JSON. */
  version: string | null;
  /** The row's mark when it was last the same as on the server. With a higher one it is unsent. */
  mark: number;
  /** 1 when another database has made the row. */
  is_foreign: number;
};

/** A row as it stands here. Null is a deleted one, and the mark 0 one that has never changed. */
export type LocalRow = { id: RowId; row: SqlRow | null; mark: number; time: number; note: Note };

export const noteId = (table: UserTable, id: RowId): string => `${table}/${id}`;

export const newNote = (table: UserTable, id: RowId): Note => ({
  id: noteId(table, id),
  row_id: id,
  key: null,
  version: null,
  mark: 0,
  is_foreign: 0,
});

export const putNotes = (run: Run, notes: Note[]): Promise<void> => putRows(run, 'sync_note', Object.keys(newNote('stat', 0)), notes);

/** One for each id, in their order. */
export async function readNotes(run: Run, table: UserTable, ids: RowId[]): Promise<Note[]> {
  const noteIds = ids.map((id) => noteId(table, id));
  const notes = byColumn('row_id', await runIn<Note>(run, 'SELECT * FROM sync_note WHERE id IN', noteIds));
  return ids.map((id) => notes.get(id) ?? newNote(table, id));
}

export async function readMarks(run: Run, table: UserTable, ids: RowId[]) {
  const sql = `SELECT id, mark, time FROM touched WHERE name = '${table}' AND id IN`;
  return byColumn('id', await runIn<{ id: RowId; mark: number; time: number | null }>(run, sql, ids));
}

/** One for each id, in their order. */
export async function readLocalRows(run: Run, table: UserTable, ids: RowId[]): Promise<LocalRow[]> {
  const idName = USER_TABLES[table];
  const rows = byColumn<SqlRow>(idName, await runIn(run, `SELECT * FROM ${table} WHERE ${idName} IN`, ids));
  const [marks, notes] = [await readMarks(run, table, ids), await readNotes(run, table, ids)];
  return ids.map((id, i) => ({
    id,
    row: rows.get(id) ?? null,
    mark: marks.get(id)?.mark ?? 0,
    time: marks.get(id)?.time ?? 0,
    note: notes[i]!,
  }));
}

export const lastMark = async (run: Run): Promise<number> => Number((await run('SELECT max(mark) AS mark FROM touched')).rows[0]!.mark);

const byColumn = <Row>(name: keyof Row, rows: Row[]) => new Map<unknown, Row>(rows.map((row) => [row[name], row]));
