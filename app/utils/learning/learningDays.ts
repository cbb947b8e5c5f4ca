import { clock } from '../../platform/clock';
import { Util } from '../base/Util';
import type { StatRow } from '../database/dao/statistics';

/** A row that tells of learning on its day. */
export type Practice = Pick<StatRow, 'date'>;

/** A run of learning days goes on from one calendar day to the next. Joker days let it go on over longer gaps, each of which counts as one day. */
const isBroken = (gap: number, jokerDays: number): boolean => gap > Math.max(1, jokerDays);

/** A saved streak that is only this much longer than the counted one is believed in spite of a break. */
const TOLERATED_DAYS = 2;

/** A saved streak of at most so many days holds over a single missed day. */
const YOUNG_STREAK_DAYS = 2;

/** Calendar days back from today on which something was learned, latest first: 0 is today. */
export function learningDays(rows: Practice[]): number[] {
  // Rows of days to come are only here when the clock is behind: then the newest one tells the day.
  const today = new Date(Math.max(clock.now(), rows.at(-1)?.date ?? 0));
  const days = rows.map(({ date }) => Util.getDaysBetweenDates(today, new Date(date)));
  return [...new Set(days)].reverse();
}

/** The run that today may still go on, and the last gap that was looked at: the one that broke it, if one did. */
export function currentRun(days: number[], jokerDays: number): { length: number; gap: number } {
  let length = 0;
  let gap = 0;
  let later = 0;
  for (const day of days) {
    gap = day - later;
    if (isBroken(gap, jokerDays)) break;
    length++;
    later = day;
  }
  return { length, gap };
}

export function longestRun(days: number[], jokerDays: number): number {
  let longest = 0;
  let length = 0;
  for (const [i, day] of days.entries()) {
    length = isBroken(day - (days[i - 1] ?? day), jokerDays) ? 1 : length + 1;
    longest = Math.max(longest, length);
  }
  return longest;
}

/**
 * Whether a saved streak that is longer than the counted one still holds. It is the highest that any device has seen, so it may
 * stand for days that this one has no rows of, but also for a streak that ended long ago.
 */
export function isSavedStreakAlive(saved: number, rows: Practice[], jokerDays: number): boolean {
  const days = learningDays(rows);
  const { length, gap } = currentRun(days, jokerDays);
  if (gap < 2 || (gap === 2 && saved <= YOUNG_STREAK_DAYS)) return true;
  const hasEndedHere = saved <= longestRun(days, jokerDays);
  if (hasEndedHere) return false;
  // A single row tells nothing of the days that other devices know.
  return rows.length < 2 || saved - length <= TOLERATED_DAYS;
}
