import { syncLimits } from '../database/sync/syncLimits';
import type { SentRow, WireAnswer, WireRequest } from '../database/sync/wire';
import { isSound } from '../database/sync/wireRules';
import { askServerAhead } from './askServerAhead';
import { postRows, RequestFailure } from './postRows';
import type { SyncRequest, SyncSetup } from './TableSync';

/** What the device has to say. The rest of a request comes from the answers before it. */
type Message = Omit<WireRequest, 'serverAhead' | 'previousCursor'>;

/** The server's store has been emptied or restored, and wants every row. */
export class UnknownCursorFailure extends RequestFailure {
  constructor() {
    super('badAnswer', 200, 'The server has not taken the rows');
  }
}

/**
 * Posts a request, or several when its rows are too many for one: whatever the learner has made gets through. Only the last of them
 * asks for rows, and gets those that the others have brought too. Each has so much time. Before any row leaves, a request without
 * rows asks for the server's clock, and for a token in the place of the password.
 */
export async function postInParts({ url, timeoutMs }: SyncSetup, sender: SyncRequest, request: Message): Promise<WireAnswer> {
  let [serverAhead, previousCursor]: [number, string | null] = [0, null];
  const post = async (part: Partial<Message>) => {
    const body = { ...request, serverAhead, previousCursor, ...part };
    const answer = await inTime(timeoutMs, (signal) => postRows(url, sender.credentials, body, { signal }));
    sender.onAnswer?.();
    if ('isCursorUnknown' in answer) throw new UnknownCursorFailure();
    previousCursor = answer.cursor;
    if (answer.token) await useToken(sender, answer.token);
    return answer;
  };
  const parts = inParts(request.rows);
  const last = parts.pop()!;
  // It brings none of the changes that `earlier` would say are in it.
  if (last.length) serverAhead = await askServerAhead(() => post({ rows: [], marker: -1, earlier: [] }), timeoutMs);
  for (const rows of parts) await post({ rows, marker: -1 });
  return post({ rows: last });
}

/** At once, since a browser keeps no password: a sync that breaks off would leave it logged out after a reload. */
async function useToken(sender: SyncRequest, secret: string): Promise<void> {
  sender.credentials = { ...sender.credentials!, secret };
  await sender.keepToken?.(secret);
}

/** Oldest change first: the server takes a mark that is lower than an earlier one for a request that comes late. */
function inParts(rows: SentRow[]): SentRow[][] {
  const parts: SentRow[][] = [[]];
  let length = 0;
  for (const row of [...rows].sort((a, b) => Number(a.mark) - Number(b.mark))) {
    const rowLength = JSON.stringify(row).length;
    // The server would pass it over, or refuse all the others with it.
    if (rowLength > syncLimits.ROW_BYTES || !isSound(row)) continue;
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
