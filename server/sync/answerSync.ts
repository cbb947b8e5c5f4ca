import { clock } from '../../app/platform/clock';
import type { AnsweredRow, Counts, UnknownCursor, WireAnswer, WireRequest } from '../../app/utils/database/sync/wire';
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
  const { judged, changed } = await judgeRows(run, scope, request);
  const { step, cursor } = changed.length ? await nextStep(run, account) : await lastStep(run, account);
  await storeRows(run, scope, step, changed);

  const rows = wantsRows ? answeredRows(request, judged, news) : [];
  const counts = await countRows(run, scope, clock.now());
  const surplus = wantsRows && !rows.some(changesCounts) ? surplusOfDevice(request.info, counts) : 0;
  const token = signedIn.isByPassword ? await issueToken(run, account.uid) : undefined;
  return { uid: account.uid, cursor, rows, ...counts, clientShouldSendAllData: surplus > 0, serverShouldSendAllData: surplus < 0, token };
}

/** `judged` has what stays for each sent row, in their order. */
async function judgeRows(run: Run, scope: Scope, { rows, cursor, opening, now }: WireRequest) {
  const highestMark = rows.reduce((highest, { mark }) => Math.max(highest, mark ?? 0), 0);
  const knownMark = await raiseMark(run, scope.uid, opening, highestMark);
  const circumstances = { cursor, opening, knownMark, deviceNow: now, serverNow: clock.now() };
  const stored = await findRows(run, scope, rows);
  const judged = rows.map((sent) => judge(sent, stored.get(placeOf(sent)), circumstances));
  return { judged, changed: judged.filter((row) => row !== stored.get(placeOf(row))) };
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
