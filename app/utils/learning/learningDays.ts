import { clock } from '../../platform/clock';
import { Util } from '../base/Util';
import type { StatRow } from '../database/dao/statistics';

/** A streak of at most so many days outlives one missed day. */
const YOUNG_STREAK_DAYS = 2;

/** A saved streak that is only this much longer than the counted one is believed in spite of a break. */
const TOLERATED_DAYS = 2;

/**
 * Whether a streak goes on with a learning day that comes so many days after its last one. Joker days let any streak go on over
 * longer gaps. The gap counts as one day, however long it is.
 */
export const outlives = (streak: number, gapDays: number, jokerDays: number): boolean =>
  gapDays <= Math.max(streak <= YOUNG_STREAK_DAYS ? 2 : 1, jokerDays);

/** Calendar days back from today on which something was learned, latest first: 0 is today. */
export function learningDays(rows: StatRow[]): number[] {
  // Rows of days to come are only here when the clock is behind: then the newest one tells the day.
  const today = new Date(Math.max(clock.now(), rows.at(-1)?.date ?? 0));
  const days = rows.map(({ date }) => Util.getDaysBetweenDates(today, new Date(date)));
  return [...new Set(days)].reverse();
}

/** How long the streak was on each of these days, the earliest first. */
function streaks(days: number[], jokerDays: number): number[] {
  let streak = 0;
  let earlier = Number.POSITIVE_INFINITY;
  return days.toReversed().map((day) => {
    streak = outlives(streak, earlier - day, jokerDays) ? streak + 1 : 1;
    earlier = day;
    return streak;
  });
}

export const longestStreak = (days: number[], jokerDays: number): number => Math.max(0, ...streaks(days, jokerDays));

/** The streak that today may still go on. The saved one is the highest that any device has seen. */
export function currentStreak(days: number[], jokerDays: number, saved: number): number {
  const last = streaks(days, jokerDays).at(-1) ?? 0;
  const counted = outlives(last, days[0] ?? 0, jokerDays) ? last : 0;
  return saved > counted && isSavedStreakAlive(saved, counted, days, jokerDays) ? saved : counted;
}

/** It may stand for days that this device has no rows of, but also for a streak that ended long ago. */
function isSavedStreakAlive(saved: number, counted: number, days: number[], jokerDays: number): boolean {
  const gaps = days.map((day, i) => day - (days[i - 1] ?? 0));
  if (gaps.every((gap) => outlives(saved, gap, jokerDays))) return true;
  const hasEnded = saved <= longestStreak(days, jokerDays) || !outlives(saved, gaps[0]!, jokerDays);
  return !hasEnded && saved - counted <= TOLERATED_DAYS;
}
