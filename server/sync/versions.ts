import type { SqlRow } from '../../app/platform/sql/SqlEngine';
import type { SentRow, Version } from '../../app/utils/database/sync/wire';

const DAY_SECONDS = 86_400;

/** In milliseconds. `serverAhead`: see `WireRequest`. */
export type Clocks = { serverNow: number; serverAhead: number };

/** When a progress row was last answered, in milliseconds on the clock of the device that wrote it. */
export const answerTime = ({ due, interval }: SqlRow): number => (Number(due) - Number(interval) * DAY_SECONDS) * 1000 || 0;

const answersOf = (row: SqlRow | null): number => (row ? Math.min(Math.max(Number(row.reponseNb) | 0, 0), 2 ** 30) : -1);

/** Only a wrong clock tells of such a change, which would win over all that follow. */
export const isInFuture = ({ changedAt, answeredAt }: Version, serverNow: number): boolean => Math.max(changedAt, answeredAt) > serverNow;

export const upToNow = (version: Version, serverNow: number): Version => ({
  ...version,
  changedAt: Math.min(version.changedAt, serverNow),
  answeredAt: Math.min(version.answeredAt, serverNow),
});

/** Without the times that only a wrong clock can tell. */
export const pastTimes = (version: Version, serverNow: number): Version => ({
  ...version,
  changedAt: version.changedAt > serverNow ? 0 : version.changedAt,
  answeredAt: version.answeredAt > serverNow ? 0 : version.answeredAt,
});

/** A sent row's own version: on the server's clock, and above the one that it was changed from. */
export function versionOf({ table, row, mark, time, version }: SentRow, { serverNow, serverAhead }: Clocks): Version {
  const base = version && isInFuture(version, serverNow) ? null : version;
  if (mark === null && base) return base;
  const onServer = (deviceTime: number) => Math.round(Math.min(Math.max(deviceTime + serverAhead, 0), serverNow));
  const changedAt = Math.max(onServer(time), (base?.changedAt ?? 0) + 1);
  if (table !== 'card_stat') return { changedAt, answeredAt: 0, answers: 0 };
  const answers = answersOf(row);
  if (answers === base?.answers) return { ...base, changedAt };
  // To take a card up or to delete its progress weighs as much as an answer at that time.
  const answeredAt = row && answers > 0 ? onServer(answerTime(row)) : changedAt;
  return { changedAt, answeredAt: Math.max(answeredAt, (base?.answeredAt ?? 0) + 1), answers };
}

export const isSameVersion = (a: Version | null, b: Version): boolean =>
  a?.changedAt === b.changedAt && a.answeredAt === b.answeredAt && a.answers === b.answers;

export const isLater = (a: Version, b: Version): boolean => a.changedAt > b.changedAt && a.answeredAt >= b.answeredAt;

/**
 * A later change than both. The answer stays the winner's: with the time of a beginner's answer, a mature row that has won over
 * it would also win over the newer answers of a third device.
 */
export const above = (winner: Version, loser: Version): Version => ({
  ...winner,
  changedAt: Math.max(winner.changedAt, loser.changedAt) + 1,
});
