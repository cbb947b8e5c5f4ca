import { HTTPException } from 'hono/http-exception';
import type { SqlRow } from '../../app/platform/sql/SqlEngine';
import { USER_ID_DELIMITER, USER_TABLES } from '../../app/utils/database/schema';
import { syncLimits } from '../../app/utils/database/sync/syncLimits';
import {
  isVariableTable,
  KEY_PREFIX,
  MOST_EARLIER_OPENINGS,
  type OpeningMark,
  type SentRow,
  type UserTable,
  type WireRequest,
  wireColumns,
} from '../../app/utils/database/sync/wire';
import { placeOf } from './syncedRows';

const COLUMNS = new Map(Object.keys(USER_TABLES).map((table) => [table, new Map(wireColumns(table as UserTable))]));

function demand(isMet: unknown, what: string): asserts isMet {
  if (!isMet) throw new HTTPException(400, { message: `The request has no valid ${what}.` });
}

const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value);
/** A text that both engines store unchanged, and that fits into an index. */
const isName = (value: unknown) => typeof value === 'string' && /^[^\0\p{Cs}]{1,300}$/u.test(value);
/** Leaves room to add and to subtract. */
const isWhole = (value: unknown) => Number.isInteger(value) && Math.abs(value as number) < 2 ** 50;

/** Throws 400 unless every part of the body is sound: a stored row that a table refuses would stop every device of the account. */
export function readRequest(body: unknown): WireRequest {
  demand(isRecord(body), 'body');
  const {
    info,
    course,
    cursor = null,
    previousCursor = null,
    marker = null,
    serverAhead,
    opening,
    earlier = [],
    rows,
  } = body as WireRequest;
  demand(isRecord(info) && isName(course) && isName(opening) && isWhole(serverAhead) && Array.isArray(rows), 'description');
  demand(![info.nbCardKnown, info.nbUserCard].some((count: unknown) => count instanceof Object), 'count');
  demand([cursor, previousCursor].every((one) => one === null || isName(one)) && [null, 1, -1].includes(marker), 'cursor');
  demand(Array.isArray(earlier) && earlier.length <= MOST_EARLIER_OPENINGS && earlier.every(isOpeningMark), 'list of openings');
  const sent = rows.map(readRow).filter(isStorable);
  demand(new Set(sent.map(placeOf)).size === sent.length, 'list of rows');
  return { info, course, cursor, previousCursor, marker, serverAhead, opening, earlier, rows: sent };
}

const isOpeningMark = (value: OpeningMark) => isRecord(value) && isName(value.opening) && isWhole(value.mark);

function readRow(sent: SentRow): SentRow {
  demand(isRecord(sent) && COLUMNS.has(sent.table), 'table');
  const { table, key, row, mark, time, version } = sent;
  demand(isName(key) && isKeyOf(table, key), 'key');
  demand((mark === null || isWhole(mark)) && isWhole(time), 'mark');
  demand(version === null || [version?.changedAt, version?.answeredAt, version?.answers].every(isWhole), 'version');
  const known = version && { changedAt: version.changedAt, answeredAt: version.answeredAt, answers: version.answers };
  return { table, key, row: row === null ? null : readColumns(table, row), mark, time, version: known };
}

/** A refusal would come again with every sync of the device, which keeps the row. */
const isStorable = ({ row }: SentRow) => Buffer.byteLength(JSON.stringify(row)) <= syncLimits.ROW_BYTES;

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
