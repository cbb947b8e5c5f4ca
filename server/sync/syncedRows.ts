import { HTTPException } from 'hono/http-exception';
import type { SqlRow } from '../../app/platform/sql/SqlEngine';
import { syncLimits } from '../../app/utils/database/sync/syncLimits';
import { type Counts, isVariableTable, type UserTable, type Version, type WireRow } from '../../app/utils/database/sync/wire';
import { growAccount } from '../accounts/accounts';
import { declareTables } from '../store/declareTables';
import type { Run, Value } from '../store/Store';

declareTables('syncedRows', [
  // `content` is the row as JSON, null once it is deleted. The columns after `opening` repeat what SQL asks about: the name and
  // the value of a variable or a figure, that value as a number, a figure's date, and what the counts of progress need.
  `CREATE TABLE synced_rows (
    uid BIGINT NOT NULL, course TEXT NOT NULL, table_name TEXT NOT NULL, row_key TEXT NOT NULL, content TEXT,
    changed_at BIGINT NOT NULL, answered_at BIGINT NOT NULL, answers BIGINT NOT NULL, step BIGINT NOT NULL, opening TEXT,
    name TEXT, value TEXT, amount DOUBLE PRECISION, date DOUBLE PRECISION, is_known BIGINT, due DOUBLE PRECISION,
    PRIMARY KEY (uid, course, table_name, row_key))`,
  'CREATE INDEX synced_rows_by_step ON synced_rows (uid, step)',
  'CREATE INDEX synced_rows_known ON synced_rows (uid, course, due, is_known) WHERE is_known = 1',
  'CREATE INDEX synced_rows_by_name ON synced_rows (course, table_name, name, uid) WHERE name IS NOT NULL',
  'ALTER TABLE accounts ADD COLUMN synced_bytes BIGINT NOT NULL DEFAULT 0',
  // As `sizeOf` has it.
  `UPDATE accounts SET synced_bytes = (SELECT coalesce(sum(200 + octet_length(row_key) + coalesce(octet_length(content), 4)), 0)
    FROM synced_rows WHERE synced_rows.uid = accounts.uid)`,
]);

/** What goes along with a row, in the table and in an answer. */
const BESIDE_ROW_BYTES = 200;

/** Whose rows. Those of `user_variable` are the same in all courses, and stored under an empty one. */
export type Scope = { uid: number; course: string };

/** `opening` is that of the device which sent the row just as it is stored. */
export type StoredRow = WireRow & { version: Version; opening: string | null };

/** Where a row belongs. */
export type Place = Pick<WireRow, 'table' | 'key'>;

export type ChangedPlace = Place & { opening: string | null; bytes: number };

/** A row of the table, with its content unread. */
export type RawRow = Place & { content: string | null; opening: string | null } & Record<'changed_at' | 'answered_at' | 'answers', number>;

const PLACE = 'table_name AS "table", row_key AS "key", opening';
const SIZED_PLACE = `${PLACE}, coalesce(octet_length(content), 0) AS bytes`;
const RAW_ROW = `${PLACE}, content, changed_at, answered_at, answers`;
const CHANGING = [
  'content',
  'changed_at',
  'answered_at',
  'answers',
  'step',
  'opening',
  'name',
  'value',
  'amount',
  'date',
  'is_known',
  'due',
];
/** What a statement reads or writes, and the process holds with it. */
export const SLICE_BYTES = 1_000_000;
const SLICE_ROWS = 200;
/** That an account is told of. */
const MOST_COURSES = 200;
/** A name lies in two indexes. Those that the server asks for are short. */
const LONGEST_NAME = 40;

export const placeOf = ({ table, key }: Place): string => `${table}/${key}`;

const courseOf = (table: UserTable, { course }: Scope) => (table === 'user_variable' ? '' : course);
const marks = (values: unknown[]) => `(${values.map(() => '?')})`;

export function* slices<T>(items: T[], bytesOf: (item: T) => number = () => 0) {
  for (let [start, end] = [0, 0]; start < items.length; start = end) {
    let bytes = 0;
    do bytes += bytesOf(items[end++]!);
    while (end < items.length && end - start < SLICE_ROWS && bytes < SLICE_BYTES);
    yield items.slice(start, end);
  }
}

const toStored = ({ table, key, content, changed_at, answered_at, answers, opening }: RawRow): StoredRow => ({
  table,
  key,
  row: JSON.parse(content ?? 'null'),
  version: { changedAt: changed_at, answeredAt: answered_at, answers },
  opening,
});

async function find<Row extends Place>(run: Run, columns: string, scope: Scope, wanted: Place[]): Promise<Map<string, Row>> {
  const stored = new Map<string, Row>();
  for (const table of new Set(wanted.map(({ table }) => table))) {
    for (const keys of slices(wanted.flatMap((row) => (row.table === table ? row.key : [])))) {
      const sql = `SELECT ${columns} FROM synced_rows
        WHERE uid = ? AND course = ? AND table_name = ? AND row_key IN ${marks(keys)}`;
      for (const row of await run<Row>(sql, [scope.uid, courseOf(table, scope), table, ...keys])) stored.set(placeOf(row), row);
    }
  }
  return stored;
}

/** What is stored in these places, by `placeOf`. */
export const findRawRows = (run: Run, scope: Scope, wanted: Place[]) => find<RawRow>(run, RAW_ROW, scope, wanted);

/** The same without its content. */
export const findPlaces = (run: Run, scope: Scope, wanted: Place[]) => find<ChangedPlace>(run, SIZED_PLACE, scope, wanted);

export const findRows = async (run: Run, scope: Scope, wanted: Place[]): Promise<Map<string, StoredRow>> =>
  new Map([...(await findRawRows(run, scope, wanted))].map(([place, row]) => [place, toStored(row)]));

/** The places of what has changed since. Oldest first, so that every device lists what the learner made in about the same order. */
export function changedSince(run: Run, { uid, course }: Scope, step: number): Promise<ChangedPlace[]> {
  const sql = `SELECT ${SIZED_PLACE} FROM synced_rows WHERE uid = ? AND step > ? AND (course = ? OR table_name = 'user_variable')
    ORDER BY step, changed_at`;
  return run(sql, [uid, step, course]);
}

/** Steps from course to course, whatever number of rows each has. */
export async function syncedCourses(run: Run, uid: number): Promise<string[]> {
  const after = (course: string) => `SELECT min(course) FROM synced_rows WHERE uid = ? AND course > ${course}`;
  const sql = `WITH RECURSIVE found (course) AS (${after("''")} UNION ALL SELECT (${after('found.course')}) FROM found WHERE course IS NOT NULL)
    SELECT course FROM found WHERE course IS NOT NULL LIMIT ${MOST_COURSES}`;
  return (await run<{ course: string }>(sql, [uid, uid])).map(({ course }) => course);
}

const sizeOf = ({ key, row }: WireRow) => BESIDE_ROW_BYTES + Buffer.byteLength(key) + Buffer.byteLength(JSON.stringify(row));
const sumOf = (rows: WireRow[]) => rows.reduce((sum, row) => sum + sizeOf(row), 0);

/** `replaced` is what `findRows` has found in their places. Rejects with 413 when the account would hold too much. */
export const storeRows = async (run: Run, scope: Scope, step: number, rows: StoredRow[], replaced: Map<string, StoredRow>) =>
  claimBytes(run, scope.uid, await writeRows(run, scope, step, rows, replaced));

/** Rejects with 413 when the account would hold too much. */
export async function claimBytes(run: Run, uid: number, growth: number): Promise<void> {
  if (!growth) return;
  const bytes = await growAccount(run, uid, growth);
  if (growth > 0 && bytes > syncLimits.ACCOUNT_BYTES) throw new HTTPException(413, { message: 'The account is full.' });
}

/** Answers by how much the account has grown: `claimBytes` has to hear of it in the same transaction. */
export async function writeRows(
  run: Run,
  scope: Scope,
  step: number,
  rows: StoredRow[],
  replaced: Map<string, StoredRow>,
): Promise<number> {
  for (const slice of slices(rows, sizeOf)) {
    const values = slice.map((stored) => [scope.uid, courseOf(stored.table, scope), stored.table, stored.key, ...changing(stored, step)]);
    const sql = `INSERT INTO synced_rows (uid, course, table_name, row_key, ${CHANGING}) VALUES ${values.map(marks)}
      ON CONFLICT (uid, course, table_name, row_key) DO UPDATE SET ${CHANGING.map((name) => `${name} = excluded.${name}`)}`;
    await run(sql, values.flat());
  }
  return sumOf(rows) - sumOf(rows.flatMap((row) => replaced.get(placeOf(row)) ?? []));
}

function changing({ table, key, row, version, opening }: StoredRow, step: number): Value[] {
  const figure = row && (table === 'stat' || isVariableTable(table)) ? figureColumns({ name: key, ...row }) : [null, null, null, null];
  const progress = row && table === 'card_stat' ? progressColumns(row) : [null, null];
  return [row && JSON.stringify(row), version.changedAt, version.answeredAt, version.answers, step, opening, ...figure, ...progress];
}

const asNumber = (value?: Value) => (value != null && value !== '' && Number.isFinite(Number(value)) ? Number(value) : null);
/** PostgreSQL stores no zero in a text. */
const asText = (value?: Value) => `${value ?? ''}`.replaceAll('\0', '');

const figureColumns = ({ name, value, date }: SqlRow) => [
  asText(name).slice(0, LONGEST_NAME),
  asText(value),
  asNumber(value),
  asNumber(date),
];

function progressColumns({ tState, reponseNb, due }: SqlRow): Value[] {
  const isInReview = Number(tState) >= 0;
  return [Number(isInReview || Number(reponseNb) >= 1), isInReview ? asNumber(due) : null];
}

const COUNT = 'SELECT count(*) FROM synced_rows WHERE uid = ? AND course = ?';
const COUNTS = `SELECT (${COUNT} AND is_known = 1) AS "nbCardKnown", (${COUNT} AND is_known = 1 AND due < ?) AS "nbCardToReview",
  (${COUNT} AND table_name = 'user_card' AND content IS NOT NULL) AS "nbUserCard"`;

/** As a device counts them. */
export const countRows = async (run: Run, { uid, course }: Scope, nowMs: number): Promise<Counts> =>
  (await run<Counts>(COUNTS, [uid, course, uid, course, nowMs / 1000, uid, course]))[0]!;
