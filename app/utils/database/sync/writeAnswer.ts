import { clock } from '../../../platform/clock';
import type { Run, SqlRow } from '../../../platform/sql/SqlEngine';
import { columnsOf, USER_ID_DELIMITER, USER_TABLES } from '../schema';
import { putRows, runIn } from './inBulk';
import { findLocalIds, type LocalIds, toLocal } from './localIds';
import { type LocalRow, lastMark, type Note, putNotes, type RowId, readLocalRows, readMarks } from './notes';
import type { Outgoing } from './readOutgoing';
import { REFERENCES } from './references';
import { staysHere } from './staysHere';
import { changeSyncState, readSyncState } from './syncState';
import { type AnsweredRow, isDefaultVariable, type UserTable, type WireAnswer } from './wire';

/** What an answer has changed here, by table. A table in which it has changed nothing is absent. */
export type Changes = { data: Record<string, SqlRow[]>; deleted: Record<string, number> };

/** `row` is the answered one as it would be stored here. */
type Arrival = { answered: AnsweredRow; row: SqlRow | null; local: LocalRow };

/** Call it in a transaction: the cursor says that these rows are here. */
export async function writeAnswer(run: Run, outgoing: Outgoing, answer: WireAnswer): Promise<Changes> {
  await noteSuccess(run, outgoing);
  // A backup has asked for no rows, so all is as unsent and as unheard of as it was.
  if (outgoing.state.marker === -1) return { data: {}, deleted: {} };
  const isQuiet =
    (await run('SELECT 1 FROM touched WHERE mark > ? AND +name <> ? LIMIT 1', [outgoing.lastMark, 'sync_state'])).rows.length === 0;
  if (outgoing.isOtherAccount) await forgetVariables(run, outgoing.lastMark);
  const changes = await writeRows(run, outgoing, answer.rows);
  await dropSeeds(run, changes.data.stat ?? []);
  const settledMark = isQuiet ? await lastMark(run) : outgoing.lastMark;
  await changeSyncState(run, { cursor: answer.cursor, address: outgoing.address, settledMark, unanswered: [] });
  return changes;
}

/** What was asked for while the request was under way still holds for the next one. */
async function noteSuccess(run: Run, { state: before }: Outgoing): Promise<void> {
  const { marker, sendsAll } = await readSyncState(run);
  await changeSyncState(run, {
    syncedAtMs: clock.now(),
    marker: marker === before.marker ? null : marker,
    sendsAll: sendsAll && !before.sendsAll,
  });
}

/** The versions and the deletions of variables were those of the last account. */
async function forgetVariables(run: Run, upToMark: number): Promise<void> {
  await run(
    `INSERT OR REPLACE INTO sync_note (id, row_id, mark, is_foreign)
      SELECT name || '/' || id, id, min(mark, ?), 0 FROM touched WHERE name IN ('variable', 'user_variable')`,
    [upToMark],
  );
}

async function writeRows(run: Run, outgoing: Outgoing, rows: AnsweredRow[]): Promise<Changes> {
  const changes: Changes = { data: {}, deleted: {} };
  const ids = await findLocalIds(run, rows);
  for (const table of Object.keys(REFERENCES) as UserTable[]) {
    const arrivals = await findArrivals(run, table, rows, ids);
    if (!arrivals.length) continue;
    const taken = new Set(arrivals.filter((arrival) => isTaken(arrival, outgoing)));
    const { written, deleted } = await writeTable(run, table, [...taken]);
    await noteVersions(run, table, arrivals, taken);
    if (written.length) changes.data[table] = written;
    if (deleted.length) changes.deleted[table] = deleted.length;
  }
  return changes;
}

async function findArrivals(run: Run, table: UserTable, rows: AnsweredRow[], ids: LocalIds): Promise<Arrival[]> {
  const found = rows
    .filter((answered) => answered.table === table)
    .flatMap((answered) => {
      const row = toLocal(answered, ids);
      const id = row[USER_TABLES[table]];
      return id == null || staysHere(table, id) ? [] : { id, answered, row: answered.row && row };
    });
  const rowIds = found.map(({ id }) => id);
  const locals = await readLocalRows(run, table, rowIds);
  return found.map(({ answered, row }, i) => ({ answered, row, local: locals[i]! }));
}

/** A row that has changed while the request was under way stays as it is, and unsent. But no default survives the account's value. */
function isTaken({ answered, local }: Arrival, { lastMark, cursor, state, address }: Outgoing): boolean {
  if (local.mark <= Math.max(lastMark, local.note.mark)) return true;
  if (state.address === address) return false;
  const version = JSON.parse(local.note.version ?? 'null');
  return !answered.isAsSent && !!answered.row && !!local.row && isDefaultVariable({ ...answered, version }, cursor);
}

async function writeTable(run: Run, table: UserTable, arrivals: Arrival[]) {
  const columns = await readColumns(run, table);
  const differs = (row: SqlRow, here: SqlRow | null) => !here || columns.some((name) => (row[name] ?? null) !== here[name]);
  const written = arrivals.flatMap(({ row, local }) => (row && differs(row, local.row) ? [row] : []));
  const deleted = arrivals.flatMap(({ row, local }) => (!row && local.row ? [local.id] : []));
  await putRows(run, table, columns, written);
  await deleteRows(run, table, deleted);
  return { written, deleted };
}

/** Those of the schema that this kind of course has. */
async function readColumns(run: Run, table: UserTable): Promise<string[]> {
  const { rows } = await run('SELECT name FROM pragma_table_info(?)', [table]);
  return Object.keys(columnsOf(table)).filter((column) => rows.some(({ name }) => name === column));
}

async function deleteRows(run: Run, table: UserTable, ids: RowId[]): Promise<void> {
  await runIn(run, `DELETE FROM ${table} WHERE ${USER_TABLES[table]} IN`, ids);
  if (table === 'card_stat') await runIn(run, 'UPDATE card SET card_stat_id = NULL WHERE id IN', ids);
  if (table === 'user_card') await runIn(run, `DELETE FROM card WHERE id > ${USER_ID_DELIMITER} AND id IN`, ids);
}

/** A row that was not taken descends from the answered version only if that is what it had sent. */
async function noteVersions(run: Run, table: UserTable, arrivals: Arrival[], taken: Set<Arrival>): Promise<void> {
  const takenIds = [...taken].map(({ local }) => local.id);
  const marks = await readMarks(run, table, takenIds);
  const notes = arrivals.flatMap((arrival): Note[] => {
    const { id, note } = arrival.local;
    if (!taken.has(arrival) && !arrival.answered.isAsSent) return [];
    const [version, mark] = [JSON.stringify(arrival.answered.version), marks.get(id)?.mark ?? note.mark];
    return version === note.version && mark === note.mark ? [] : [{ ...note, version, mark }];
  });
  await putNotes(run, notes);
}

/** A figure of 0 behind an older row would be raised to that one's value, and make a day of learning out of nothing. */
async function dropSeeds(run: Run, arrived: SqlRow[]): Promise<void> {
  const oldest = new Map<string, number>();
  for (const { name, date } of arrived) oldest.set(`${name}`, Math.min(Number(date ?? 0), oldest.get(`${name}`) ?? Infinity));
  const isNeverSent = "NOT EXISTS (SELECT 1 FROM sync_note WHERE sync_note.id = 'stat/' || stat.id)";
  for (const values of oldest) await run(`DELETE FROM stat WHERE name = ? AND date >= ? AND value = '0' AND ${isNeverSent}`, values);
}
