import { clock } from '../../app/platform/clock';
import type { AnsweredRow, Counts, UnknownCursor, WireAnswer, WireRequest } from '../../app/utils/database/sync/wire';
import { lockSignedIn, type SignedIn } from '../accounts/checkCredentials';
import { issueToken } from '../accounts/tokens';
import type { Run } from '../store/Store';
import { findStep, lastStep, stepOfCursor } from './steps';
import { type ChangedPlace, changedSince, countRows, type Place, placeOf, type Scope } from './syncedRows';
import { takeRows } from './takeRows';

const NO_COUNTS: Counts = { nbCardKnown: 0, nbCardToReview: 0, nbUserCard: 0 };

/** `news` are the places of the rows that the device lacks: `toPieces` reads those. */
export type Answer = { scope: Scope; figures: Omit<WireAnswer, 'rows'>; asSent: AnsweredRow[]; news: ChangedPlace[] };

/** One request, in one transaction. */
export function answerSync(run: Run, signedIn: SignedIn, request: WireRequest): Promise<Answer | UnknownCursor> {
  const { marker, rows, earlier } = request;
  const asksForClock = marker === -1 && !rows.length && !earlier.length;
  return asksForClock ? tellClock(run, signedIn, request) : exchangeRows(run, signedIn, request);
}

/** Each device asks for the clock before it sends rows, and uses none of the counts. */
async function tellClock(run: Run, signedIn: SignedIn, request: WireRequest): Promise<Answer | UnknownCursor> {
  const { uid, isByPassword } = signedIn;
  const knownStep = signedIn.token ? await findStep(run, signedIn) : undefined;
  // A password can have ended since its check, and the token would outlast it.
  const { cursor } = knownStep ?? (await lastStep(run, await lockSignedIn(run, signedIn)));
  for (const named of [request.cursor, request.previousCursor])
    if ((await stepOf(run, uid, named)) === undefined) return { isCursorUnknown: true };
  const token = isByPassword ? await issueToken(run, uid) : undefined;
  const figures = { uid, now: clock.now(), cursor, ...NO_COUNTS, clientShouldSendAllData: false, serverShouldSendAllData: false, token };
  return { scope: { uid, course: request.course }, figures, asSent: [], news: [] };
}

async function exchangeRows(run: Run, signedIn: SignedIn, request: WireRequest): Promise<Answer | UnknownCursor> {
  const account = await lockSignedIn(run, signedIn);
  const scope = { uid: account.uid, course: request.course };
  const [since, previous] = [await stepOf(run, account.uid, request.cursor), await stepOf(run, account.uid, request.previousCursor)];
  if (since === undefined || previous === undefined) return { isCursorUnknown: true };

  const wantsRows = request.marker !== -1;
  const changedElsewhere = wantsRows ? await changedSince(run, scope, request.marker === 1 ? 0 : since) : [];
  const now = clock.now();
  const { cursor, asSent, others } = await takeRows(run, account, scope, request, now);

  const places = new Set(request.rows.map(placeOf));
  const news = wantsRows ? [...changedElsewhere.filter((row) => !places.has(placeOf(row))), ...others] : [];
  const counts = await countRows(run, scope, now);
  // The device has counted before it had such a row.
  const changesCounts = news.some((row) => isCard(row) && row.opening !== request.opening);
  const surplus = wantsRows && !changesCounts ? surplusOfDevice(request.info, counts) : 0;
  const token = signedIn.isByPassword ? await issueToken(run, account.uid) : undefined;
  const wishes = { clientShouldSendAllData: surplus > 0, serverShouldSendAllData: surplus < 0 };
  return { scope, figures: { uid: account.uid, now, cursor, ...counts, ...wishes, token }, asSent: wantsRows ? asSent : [], news };
}

const stepOf = async (run: Run, uid: number, cursor: string | null) => (cursor === null ? 0 : stepOfCursor(run, uid, cursor));

const isCard = ({ table }: Place) => table === 'card_stat' || table === 'user_card';

/** The cards to review depend on the clock, and say nothing. */
const surplusOfDevice = (device: Partial<Counts>, server: Counts): number =>
  Number(device.nbCardKnown) - server.nbCardKnown || Number(device.nbUserCard) - server.nbUserCard || 0;
