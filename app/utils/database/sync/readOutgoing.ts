import { random } from '../../../platform/random';
import type { Run, SqlRow } from '../../../platform/sql/SqlEngine';
import { countForSync } from '../dao/counts';
import { USER_TABLES } from '../schema';
import { type LocalRow, lastMark, type Note, noteId, putNotes, type RowId, readLocalRows, readNotes } from './notes';
import { type KeyedTable, mapReferences, REFERENCES } from './references';
import { staysHere } from './staysHere';
import { readSyncState, type SyncState } from './syncState';
import { type Counts, isVariableTable, KEY_PREFIX, type SentRow, type UserTable, type Version } from './wire';
import { isName, isVersion } from './wireRules';

/** What a request carries, and how the database stood when that was read. */
export type Outgoing = {
  rows: SentRow[];
  counts: Counts;
  cursor: string | null;
  address: string;
  isOtherAccount: boolean;
  state: SyncState;
  /** A row with a higher mark has changed while the request was under way. */
  lastMark: number;
};

/** Call it in a transaction: the server compares the counts with what it has once these rows are stored. */
export async function readOutgoing(run: Run, tables: UserTable[], address: string, { dropCursor = false } = {}): Promise<Outgoing> {
  const state = await readSyncState(run);
  const isOtherAccount = state.address !== null && state.address !== address;
  // An earlier app has taken any text for a cursor.
  const cursor = dropCursor || isOtherAccount || !isName(state.cursor) ? null : state.cursor;
  const rows: SentRow[][] = [];
  for (const table of tables) {
    const found = !cursor || state.sendsAll ? await readAll(run, table) : await readUnsent(run, table, state.settledMark);
    const offered = isOtherAccount && isVariableTable(table) ? asDefaults(found) : found;
    const chosen = offered.filter((local) => isWorthSending(table, local));
    const sent = await toWire(run, table, chosen);
    rows.push(state.address === address && isVariableTable(table) ? sent.map(asChange) : sent);
  }
  const counts = await countForSync(run);
  return { rows: rows.flat(), counts, cursor, address, isOtherAccount, state, lastMark: await lastMark(run) };
}

const isUnsent = ({ mark, note }: LocalRow) => mark > note.mark;
const idsOf = ({ rows }: { rows: SqlRow[] }) => rows.map(({ id }) => id as RowId);

async function readAll(run: Run, table: UserTable): Promise<LocalRow[]> {
  const sql = `SELECT ${USER_TABLES[table]} AS id FROM ${table} UNION SELECT id FROM touched WHERE name = ?`;
  return readLocalRows(run, table, idsOf(await run(sql, [table])));
}

async function readUnsent(run: Run, table: UserTable, settledMark: number): Promise<LocalRow[]> {
  // The plus sign keeps SQLite from going through all marks of the table.
  const ids = idsOf(await run('SELECT id FROM touched WHERE mark > ? AND +name = ?', [settledMark, table]));
  return (await readLocalRows(run, table, ids)).filter(isUnsent);
}

/** The variables of one account neither overwrite nor delete those of the next. */
const asDefaults = (found: LocalRow[]): LocalRow[] =>
  found.filter(({ row }) => row).map((local) => ({ ...local, note: { ...local.note, version: null } }));

/** A variable that is new to a known account is no default, also when a server that was emptied or restored gets all rows. */
const asChange = (sent: SentRow): SentRow => ({ ...sent, version: sent.version ?? { changedAt: 0, answeredAt: 0, answers: 0 } });

function isWorthSending(table: UserTable, local: LocalRow): boolean {
  const { id, row, note } = local;
  if (staysHere(table, id)) return false;
  // Every new database has figures of 0, which tell nothing. Nor does their end.
  if (table === 'stat' && !note.key) return row !== null && row.value !== '0';
  return row !== null || isUnsent(local) || note.version !== null;
}

async function toWire(run: Run, table: UserTable, found: LocalRow[]): Promise<SentRow[]> {
  const idName = USER_TABLES[table];
  const rows = found.map(({ id, row }) => row ?? { [idName]: id });
  const keys = await giveKeys(run, table, rows);
  return found.map((local, i) => {
    const keyed = mapReferences(table, rows[i]!, (value, { target, above, offset }) =>
      Number(value) > above ? keys.get(noteId(target, Number(value) - offset))! : value,
    );
    return {
      table,
      key: `${keyed[idName]}`,
      row: local.row && Object.fromEntries(Object.entries(keyed).filter(([name, value]) => name !== idName && value !== null)),
      mark: isUnsent(local) ? local.mark : null,
      time: local.time,
      version: readVersion(local.note),
    };
  });
}

/** An earlier app has taken anything for one. */
function readVersion(note: Note): Version | null {
  const version = JSON.parse(note.version ?? 'null');
  return isVersion(version) ? version : null;
}

/** The keys of these rows and of those that they refer to, by note. New ones are stored before any server hears of them. */
async function giveKeys(run: Run, table: UserTable, rows: SqlRow[]): Promise<Map<string, string>> {
  const keys = new Map<string, string>();
  for (const [name, { target, above, offset }] of Object.entries(REFERENCES[table])) {
    const ids = rows.flatMap((row) => (Number(row[name]) > above ? Number(row[name]) - offset : []));
    for (const { id, key } of await keyedNotes(run, target, [...new Set(ids)])) keys.set(id, key!);
  }
  return keys;
}

export async function keyedNotes(run: Run, table: KeyedTable, ids: number[]) {
  const notes = await readNotes(run, table, ids);
  const fresh = notes.filter(({ key }) => !key);
  for (const note of fresh) note.key = KEY_PREFIX + random.uuid();
  await putNotes(run, fresh);
  return notes;
}
