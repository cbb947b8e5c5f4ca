import { syncLimits } from '../database/sync/syncLimits';
import type { SentRow, UnknownCursor, WireAnswer, WireRequest } from '../database/sync/wire';
import { postRows } from './postRows';
import type { SyncRequest, SyncSetup } from './TableSync';

/**
 * Posts a request, or several when its rows are too many for one: whatever the learner has made gets through. Only the last of them
 * asks for rows, and gets those that the others have brought too. Each has so much time.
 */
export async function postInParts(
  { url, timeoutMs }: SyncSetup,
  { credentials, onAnswer }: SyncRequest,
  request: WireRequest,
): Promise<WireAnswer | UnknownCursor> {
  const post = async (part: Partial<WireRequest>) => {
    const answer = await inTime(timeoutMs, (signal) => postRows(url, credentials, { ...request, ...part }, signal));
    onAnswer?.();
    return answer;
  };
  const parts = inParts(request.rows);
  for (const rows of parts.slice(0, -1)) {
    const answer = await post({ rows, marker: -1 });
    if ('isCursorUnknown' in answer) return answer;
  }
  return post({ rows: parts.at(-1) });
}

/** Oldest change first: the server takes a mark that is lower than an earlier one for a request that comes late. */
function inParts(rows: SentRow[]): SentRow[][] {
  const parts: SentRow[][] = [[]];
  let length = 0;
  for (const row of [...rows].sort((a, b) => Number(a.mark) - Number(b.mark))) {
    const rowLength = JSON.stringify(row).length;
    // The server would pass it over, if it took the request at all.
    if (rowLength > syncLimits.ROW_BYTES) continue;
    length += rowLength;
    if (length > syncLimits.REQUEST_LENGTH) {
      parts.push([]);
      length = rowLength;
    }
    parts.at(-1)!.push(row);
  }
  return parts;
}

async function inTime<T>(limitMs: number, work: (signal: AbortSignal) => Promise<T>): Promise<T> {
  const controller = new AbortController();
  const timer = setTimeout(() => controller.abort(), limitMs);
  return work(controller.signal).finally(() => clearTimeout(timer));
}
