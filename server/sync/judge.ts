import type { SqlRow } from '../../app/platform/sql/SqlEngine';
import { LONGEST_YOUNG_INTERVAL } from '../../app/utils/constants/limits';
import { EXTREME_VARIABLES, isDefaultVariable, type SentRow } from '../../app/utils/database/sync/wire';
import type { StoredRow } from './syncedRows';
import { above, answerTime, type Clocks, isInFuture, isLater, isSameVersion, pastTimes, upToNow, versionOf } from './versions';

export type Circumstances = Clocks & {
  cursor: string | null;
  opening: string;
  /** The highest that earlier requests of this opening have brought, or that a later opening has taken over. */
  knownMark: number;
  /** This one, and those before it that have sent nothing but what the device still has. */
  ownOpenings: (string | null)[];
};

/** Whether the sent row stays rather than the stored one, and whether it is a favourite when either is. */
type Verdict = { isTaken: boolean; joinsFavourites?: boolean };

export const isSameRow = (a: SqlRow | null, b: SqlRow | null): boolean => a === b || JSON.stringify(a) === JSON.stringify(b);

/** What stays in the place of a sent row. It is `stored` itself when that does not change. */
export function judge(sent: SentRow, stored: StoredRow | undefined, circumstances: Circumstances): StoredRow {
  const { table, key, row, mark } = sent;
  const offered = { table, key, row, version: versionOf(sent, circumstances), opening: mark === null ? null : circumstances.opening };
  if (!stored) return offered;
  const { isTaken, joinsFavourites } = decide(sent, offered, stored, circumstances);
  const isWrong = isInFuture(stored.version, circumstances.serverNow);
  const kept = isWrong ? { ...stored, version: upToNow(stored.version, circumstances.serverNow) } : stored;
  const [winner, loser] = isTaken ? [offered, kept] : [kept, offered];
  const version = above(winner.version, loser.version);
  if (joinsFavourites && winner.row && !winner.row.favourite && loser.row?.favourite) {
    return { ...winner, row: { ...winner.row, favourite: 1 }, version, opening: null };
  }
  return !isTaken || isWrong || isLater(offered.version, stored.version) ? winner : { ...offered, version };
}

/** The first rule that fits decides. */
function decide(sent: SentRow, offered: StoredRow, stored: StoredRow, circumstances: Circumstances): Verdict {
  const { knownMark, cursor, ownOpenings, serverNow } = circumstances;
  const isUnsent = sent.mark !== null;
  const both = sent.row && stored.row ? ([sent.row, stored.row] as const) : undefined;
  // A request that comes twice, or late.
  if (isUnsent && sent.mark! <= knownMark) return { isTaken: false };
  const extreme = sent.table === 'variable' && EXTREME_VARIABLES.get(sent.key);
  if (both && extreme) return { isTaken: hasBetterValue(...both, extreme) };
  // Nobody else has changed it. A device whose answer was lost lacks the version of its own last change.
  if (isUnsent && (isSameVersion(sent.version, stored.version) || ownOpenings.includes(stored.opening))) return { isTaken: true };
  if (both && sent.table === 'stat') return { isTaken: hasBetterValue(...both, Math.max) };
  if (both && isDefaultVariable(sent, cursor)) return { isTaken: false };
  const kept = isUnsent ? { ...stored, version: pastTimes(stored.version, serverNow) } : stored;
  if (sent.table === 'card_stat') return { isTaken: isBetterProgress(offered, kept), joinsFavourites: isUnsent };
  return { isTaken: offered.version.changedAt > kept.version.changedAt };
}

/** Any number is better than what is none. */
function hasBetterValue(sent: SqlRow, stored: SqlRow, best: (a: number, b: number) => number): boolean {
  const [offered, kept] = [Number.parseFloat(`${sent.value}`), Number.parseFloat(`${stored.value}`)];
  return !Number.isNaN(offered) && best(offered, kept) !== kept;
}

/** As a device counts them. */
const isMature = ({ interval, tState }: SqlRow): boolean => Number(interval) > LONGEST_YOUNG_INTERVAL && Number(tState) > -1;

function isBetterProgress({ row: a, version: offered }: StoredRow, { row: b, version: kept }: StoredRow): boolean {
  const isTakenUpTwice = a && b && a.firstViewTime !== b.firstViewTime;
  if (isTakenUpTwice && isMature(a) !== isMature(b)) return isMature(a);
  if (isTakenUpTwice && offered.answers !== kept.answers) return offered.answers > kept.answers;
  // One answer that is sent twice gets two times, since no two requests take equally long.
  const isSameAnswer = a && b && offered.answers === kept.answers && Math.abs(answerTime(a) - answerTime(b)) < 1;
  return ((isSameAnswer ? 0 : offered.answeredAt - kept.answeredAt) || offered.changedAt - kept.changedAt) > 0;
}
