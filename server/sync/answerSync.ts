import { clock } from '../../app/platform/clock';
import type { AnsweredRow, Counts, OpeningMark, UnknownCursor, WireAnswer, WireRequest } from '../../app/utils/database/sync/wire';
import { lockSignedIn, type SignedIn } from '../accounts/checkCredentials';
import { issueToken } from '../accounts/tokens';
import type { Run } from '../store/Store';
import { isSameRow, judge } from './judge';
import { lastStep, nextStep, raiseMark, stepOfCursor } from './steps';
import { countRows, findRows, placeOf, rowsSince, type Scope, type StoredRow, storeRows } from './syncedRows';

/** One sync, in one transaction. */
export async function answerSync(run: Run, signedIn: SignedIn, request: WireRequest): Promise<WireAnswer | UnknownCursor> {
  const account = await lockSignedIn(run, signedIn);
  const scope = { uid: account.uid, course: request.course };
  const since = request.cursor === null ? 0 : await stepOfCursor(run, account.uid, request.cursor);
  if (since === undefined) return { isCursorUnknown: true };

  const wantsRows = request.marker !== -1;
  const news = wantsRows ? await rowsSince(run, scope, request.marker === 1 ? 0 : since) : [];
  const now = clock.now();
  const { judged, changed } = await judgeRows(run, scope, request, now);
  const { step, cursor } = changed.length ? await nextStep(run, account) : await lastStep(run, account);
  await storeRows(run, scope, step, changed);

  const rows = wantsRows ? answeredRows(request, judged, news) : [];
  const counts = await countRows(run, scope, now);
  const surplus = wantsRows && !rows.some(changesCounts) ? surplusOfDevice(request.info, counts) : 0;
  const token = signedIn.isByPassword ? await issueToken(run, account.uid) : undefined;
  const flags = { clientShouldSendAllData: surplus > 0, serverShouldSendAllData: surplus < 0 };
  return { uid: account.uid, now, cursor, rows, ...counts, ...flags, token };
}

/** `judged` has what stays for each sent row, in their order. */
async function judgeRows(run: Run, scope: Scope, request: WireRequest, serverNow: number) {
  const { rows, cursor, opening, earlier, now: deviceNow, serverAhead } = request;
  const highestMark = rows.reduce((highest, { mark }) => Math.max(highest, mark ?? 0), 0);
  const knownMark = await raiseMark(run, scope.uid, opening, highestMark);
  const ownOpenings = [opening, ...(await takeOver(run, scope.uid, earlier))];
  const circumstances = { cursor, opening, knownMark, ownOpenings, deviceNow, serverNow, serverAhead };
  const stored = await findRows(run, scope, rows);
  const judged = rows.map((sent) => judge(sent, stored.get(placeOf(sent)), circumstances));
  return { judged, changed: judged.filter((row) => row !== stored.get(placeOf(row))) };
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

function answeredRows({ rows: sent }: WireRequest, judged: StoredRow[], news: StoredRow[]): AnsweredRow[] {
  const places = new Set(sent.map(placeOf));
  const answered = ({ table, key, row, version }: StoredRow, isAsSent: boolean) => ({ table, key, row, version, isAsSent });
  return [
    ...news.filter((row) => !places.has(placeOf(row))).map((row) => answered(row, false)),
    ...judged.map((stays, i) => answered(stays, isSameRow(stays.row, sent[i]!.row))),
  ];
}

/** The device has counted before it had such a row. */
const changesCounts = ({ table, isAsSent }: AnsweredRow) => !isAsSent && (table === 'card_stat' || table === 'user_card');

/** The cards to review depend on the clock, and say nothing. */
const surplusOfDevice = (device: Partial<Counts>, server: Counts): number =>
  Number(device.nbCardKnown) - server.nbCardKnown || Number(device.nbUserCard) - server.nbUserCard || 0;
