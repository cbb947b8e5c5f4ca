import type { SqlRow } from '../../../platform/sql/SqlEngine';
import { USER_ID_DELIMITER, USER_TABLES } from '../schema';
import {
  type AnsweredRow,
  isVariableTable,
  KEY_PREFIX,
  type SentRow,
  type UnknownCursor,
  type UserTable,
  type Version,
  type WireAnswer,
  type WireRow,
  wireColumns,
} from './wire';

// What holds for requests and answers alike: what one side takes, the other side takes back.

const COLUMNS = new Map(Object.keys(USER_TABLES).map((table) => [table, new Map(wireColumns(table as UserTable))]));

export class BrokenRule extends Error {}

export function demand(isMet: unknown, what: string): asserts isMet {
  if (!isMet) throw new BrokenRule(`There is no valid ${what}.`);
}

export const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value);
/** A text that every engine stores unchanged, and that fits into an index. */
export const isName = (value: unknown) => typeof value === 'string' && /^[^\0\p{Cs}]{1,200}$/u.test(value);
/** Leaves room to add and to subtract. */
export const isWhole = (value: unknown) => Number.isInteger(value) && Math.abs(value as number) < 2 ** 52;

export const isVersion = (value: Version | null) => [value?.changedAt, value?.answeredAt, value?.answers].every(isWhole);

export function readAnswer(body: unknown): WireAnswer | UnknownCursor {
  demand(isRecord(body), 'body');
  if ('isCursorUnknown' in (body as UnknownCursor)) return { isCursorUnknown: true };
  const answer = body as WireAnswer;
  const { uid, now, nbCardKnown, nbCardToReview, nbUserCard, cursor, token, rows } = answer;
  demand([uid, now, nbCardKnown, nbCardToReview, nbUserCard].every(isWhole), 'number');
  demand(isName(cursor) && (token === undefined || isName(token)) && Array.isArray(rows), 'description');
  return { ...answer, rows: rows.map(readAnsweredRow) };
}

function readAnsweredRow(answered: AnsweredRow): AnsweredRow {
  const row = readRow(answered);
  demand(isVersion(answered.version), 'version');
  return { ...row, version: answered.version, isAsSent: answered.isAsSent === true };
}

export function readSentRow(sent: SentRow): SentRow {
  const row = readRow(sent);
  const { mark, time, version } = sent;
  demand((mark === null || isWhole(mark)) && isWhole(time), 'mark');
  demand(version === null || isVersion(version), 'version');
  const known = version && { changedAt: version.changedAt, answeredAt: version.answeredAt, answers: version.answers };
  return { ...row, mark, time, version: known };
}

export function isSound(row: SentRow): boolean {
  try {
    return !!readSentRow(row);
  } catch {
    return false;
  }
}

function readRow(wire: WireRow): WireRow {
  demand(isRecord(wire) && COLUMNS.has(wire.table), 'table');
  const { table, key, row } = wire;
  demand(isName(key) && isKeyOf(table, key), 'key');
  return { table, key, row: row === null ? null : readColumns(table, row) };
}

function isKeyOf(table: UserTable, key: string): boolean {
  if (isVariableTable(table) || key.startsWith(KEY_PREFIX)) return true;
  const id = Number(key);
  const isCard = isWhole(id) && `${id}` === key && id <= USER_ID_DELIMITER;
  return isCard && (table === 'card_stat' || (table === 'user_card' && id < USER_ID_DELIMITER));
}

/** In the table's order and without empty columns, so that equal rows are equal texts. */
function readColumns(table: UserTable, row: SqlRow): SqlRow {
  const columns = COLUMNS.get(table)!;
  demand(isRecord(row) && Object.keys(row).every((name) => columns.has(name)), `row of ${table}`);
  const read: SqlRow = {};
  for (const [name, type] of columns) {
    const value = row[name] ?? null;
    demand(value === null ? !type.includes('NOT NULL') : typeof value === 'string' || Number.isFinite(value), `row of ${table}`);
    if (value !== null) read[name] = value;
  }
  return read;
}
