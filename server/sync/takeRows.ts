import type { AnsweredRow, OpeningMark, WireRequest } from '../../app/utils/database/sync/wire';
import type { Account } from '../accounts/accounts';
import type { Run } from '../store/Store';
import { type Circumstances, isSameRow, judge } from './judge';
import { lastStep, nextStep, raiseMark, type Step } from './steps';
import {
  type ChangedPlace,
  claimBytes,
  findPlaces,
  findRows,
  placeOf,
  type Scope,
  SLICE_BYTES,
  type StoredRow,
  slices,
  writeRows,
} from './syncedRows';

/** `asSent` are the rows that stay as the request has them, `others` the places of those that do not. */
export type Taken = { cursor: string; asSent: AnsweredRow[]; others: ChangedPlace[] };

/**
 * Judges the sent rows, and stores what changes. A short request can name all that an account holds, so that is read and written
 * in slices, and none of it is kept.
 */
export async function takeRows(run: Run, account: Account, scope: Scope, request: WireRequest, now: number): Promise<Taken> {
  const { rows, marker } = request;
  // Once for all slices: the marks of the first would make the next ones look like a request that comes twice.
  const circumstances = await readCircumstances(run, scope.uid, request, now);
  const fitsIntoSlice = account.synced_bytes <= SLICE_BYTES;
  const places = fitsIntoSlice ? new Map<string, ChangedPlace>() : await findPlaces(run, scope, rows);
  const bytesOf = (row: (typeof rows)[number]) => places.get(placeOf(row))?.bytes ?? 0;
  const [asSent, others]: [AnsweredRow[], ChangedPlace[]] = [[], []];
  let [step, growth]: [Step | undefined, number] = [undefined, 0];
  for (const slice of slices(rows, bytesOf)) {
    const stored = await findRows(run, scope, slice);
    const changed: StoredRow[] = [];
    for (const sent of slice) {
      const { table, key, row } = sent;
      const before = stored.get(placeOf(sent));
      const stays = judge(sent, before, circumstances);
      const isAsSent = isSameRow(stays.row, row);
      if (isAsSent) asSent.push({ table, key, row, version: stays.version, isAsSent });
      else others.push({ table, key, opening: null, bytes: bytesOf(sent) });
      // A device that asks for no rows now has to hear later what stays in the place of its own.
      if (stays !== before || (marker === -1 && !isAsSent)) changed.push(stays);
    }
    if (!changed.length) continue;
    step ??= await nextStep(run, account);
    growth += await writeRows(run, scope, step.step, changed, stored);
  }
  await claimBytes(run, scope.uid, growth);
  const { cursor } = step ?? (await lastStep(run, account));
  return { cursor, asSent, others };
}

async function readCircumstances(run: Run, uid: number, request: WireRequest, serverNow: number): Promise<Circumstances> {
  const { rows, cursor, opening, earlier, serverAhead } = request;
  const highestMark = rows.reduce((highest, { mark }) => Math.max(highest, mark ?? 0), 0);
  const knownMark = await raiseMark(run, uid, opening, highestMark);
  const ownOpenings = [opening, ...(await takeOver(run, uid, earlier))];
  return { cursor, opening, knownMark, ownOpenings, serverNow, serverAhead };
}

/**
 * What those openings have sent up to their marks is in this request or older than it, so nothing of that counts any more. One
 * that has brought a higher mark has gone on elsewhere: a phone's backup was put onto another phone, or a browser kept less.
 */
async function takeOver(run: Run, uid: number, earlier: OpeningMark[]): Promise<string[]> {
  const own = [];
  for (const { opening, mark } of earlier) if ((await raiseMark(run, uid, opening, mark)) <= mark) own.push(opening);
  return own;
}
