import { HTTPException } from 'hono/http-exception';
import { syncLimits } from '../../app/utils/database/sync/syncLimits';
import { MOST_EARLIER_OPENINGS, type OpeningMark, type SentRow, type WireRequest } from '../../app/utils/database/sync/wire';
import { BrokenRule, demand, isName, isRecord, isWhole, readSentRow } from '../../app/utils/database/sync/wireRules';
import { placeOf } from './syncedRows';

/** Of a course, an opening or a cursor: a UUID is the longest. */
const isShortName = (value: unknown) => isName(value) && (value as string).length <= 36;

/** Throws 400 unless every part of the body is sound: a stored row that a table refuses would stop every device of the account. */
export function readRequest(body: unknown): WireRequest {
  try {
    return read(body);
  } catch (error) {
    throw error instanceof BrokenRule ? new HTTPException(400, { message: error.message }) : error;
  }
}

function read(body: unknown): WireRequest {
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
  demand(isRecord(info) && isShortName(course) && isShortName(opening) && isWhole(serverAhead) && Array.isArray(rows), 'description');
  demand(![info.nbCardKnown, info.nbUserCard].some((count: unknown) => count instanceof Object), 'count');
  demand([cursor, previousCursor].every((one) => one === null || isShortName(one)) && [null, 1, -1].includes(marker), 'cursor');
  demand(Array.isArray(earlier) && earlier.length <= MOST_EARLIER_OPENINGS && earlier.every(isOpeningMark), 'list of openings');
  const sent = rows.map(readSentRow).filter(isStorable);
  demand(new Set(sent.map(placeOf)).size === sent.length, 'list of rows');
  const counts = { nbCardKnown: info.nbCardKnown, nbUserCard: info.nbUserCard };
  return { info: counts, course, cursor, previousCursor, marker, serverAhead, opening, earlier, rows: sent };
}

const isOpeningMark = (value: OpeningMark) => isRecord(value) && isShortName(value.opening) && isWhole(value.mark);

/** A refusal would come again with every sync of the device, which keeps the row. */
const isStorable = ({ row }: SentRow) => Buffer.byteLength(JSON.stringify(row)) <= syncLimits.ROW_BYTES;
