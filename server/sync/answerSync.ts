import { clock } from '../../app/platform/clock';
import type { AnsweredRow, Counts, OpeningMark, UnknownCursor, WireAnswer, WireRequest } from '../../app/utils/database/sync/wire';
import { lockSignedIn, type SignedIn } from '../accounts/checkCredentials';
import { issueToken } from '../accounts/tokens';
import type { Run } from '../store/Store';
import { isSameRow, judge } from './judge';
import { lastStep, nextStep, raiseMark, stepOfCursor } from './steps';
import {
  type ChangedPlace,
  changedSince,
  countRows,
  findRows,
  type Place,
  placeOf,
  type Scope,
  type StoredRow,
  storeRows,
} from './syncedRows';

/** All but the rows that have changed elsewhere: `toPieces` reads those. */
export type Answer = { scope: Scope; figures: Omit<WireAnswer, 'rows'>; judged: AnsweredRow[]; news: ChangedPlace[] };

/** One sync, in one transaction. */
export async function answerSync(run: Run, signedIn: SignedIn, request: WireRequest): Promise<Answer | UnknownCursor> {
  const account = await lockSignedIn(run, signedIn);
  const scope = { uid: account.uid, course: request.course };
  const [since, previous] = [await stepOf(run, account.uid, request.cursor), await stepOf(run, account.uid, request.previousCursor)];
  if (since === undefined || previous === undefined) return { isCursorUnknown: true };

  const wantsRows = request.marker !== -1;
  const changedElsewhere = wantsRows ? await changedSince(run, scope, request.marker === 1 ? 0 : since) : [];
  const now = clock.now();
  const { judged: stays, changed, stored } = await judgeRows(run, scope, request, now);
  const { step, cursor } = changed.length ? await nextStep(run, account) : await lastStep(run, account);
  await storeRows(run, scope, step, changed, stored);

  const places = new Set(request.rows.map(placeOf));
  const news = changedElsewhere.filter((row) => !places.has(placeOf(row)));
  const judged = wantsRows ? stays.map((row, i) => answered(row, isSameRow(row.row, request.rows[i]!.row))) : [];
  const counts = await countRows(run, scope, now);
  // The device has counted before it had such a row.
  const changesCounts =
    judged.some((row) => isCard(row) && !row.isAsSent) || news.some((row) => isCard(row) && row.opening !== request.opening);
  const surplus = wantsRows && !changesCounts ? surplusOfDevice(request.info, counts) : 0;
  const token = signedIn.isByPassword ? await issueToken(run, account.uid) : undefined;
  const wishes = { clientShouldSendAllData: surplus > 0, serverShouldSendAllData: surplus < 0 };
  return { scope, figures: { uid: account.uid, now, cursor, ...counts, ...wishes, token }, judged, news };
}

const stepOf = async (run: Run, uid: number, cursor: string | null) => (cursor === null ? 0 : stepOfCursor(run, uid, cursor));

/** `judged` has what stays for each sent row, in their order. */
async function judgeRows(run: Run, scope: Scope, request: WireRequest, serverNow: number) {
  const { rows, cursor, marker, opening, earlier, serverAhead } = request;
  const highestMark = rows.reduce((highest, { mark }) => Math.max(highest, mark ?? 0), 0);
  const knownMark = await raiseMark(run, scope.uid, opening, highestMark);
  const ownOpenings = [opening, ...(await takeOver(run, scope.uid, earlier))];
  const circumstances = { cursor, opening, knownMark, ownOpenings, serverNow, serverAhead };
  const stored = await findRows(run, scope, rows);
  const judged = rows.map((sent) => judge(sent, stored.get(placeOf(sent)), circumstances));
  // A device that asks for no rows now has to hear later what stays in the place of its own.
  const isNews = (stays: StoredRow, i: number) => marker === -1 && !isSameRow(stays.row, rows[i]!.row);
  return { stored, judged, changed: judged.filter((row, i) => row !== stored.get(placeOf(row)) || isNews(row, i)) };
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

const answered = ({ table, key, row, version }: StoredRow, isAsSent: boolean): AnsweredRow => ({ table, key, row, version, isAsSent });

const isCard = ({ table }: Place) => table === 'card_stat' || table === 'user_card';

/** The cards to review depend on the clock, and say nothing. */
const surplusOfDevice = (device: Partial<Counts>, server: Counts): number =>
  Number(device.nbCardKnown) - server.nbCardKnown || Number(device.nbUserCard) - server.nbUserCard || 0;
