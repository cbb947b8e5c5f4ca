import { clock } from '../../../platform/clock';
import { DBSQL } from '../DBSQL';

/** Rows of so many days to come are no slip of a clock that was ahead: it is this clock that is behind. */
const LATER_DAYS_OF_A_CLOCK_BEHIND = 3;

export const endOfDay = (timeMs: number): number => new Date(timeMs).setHours(24, 0, 0, 0);

/**
 * The time from which rows of `stat` are passed over, by readers and writers alike. It is the end of today: what a clock that was
 * ahead left behind waits until its day comes. When the clock is behind, no row is passed over.
 */
export async function historyEnd(run = DBSQL.run): Promise<number> {
  const tomorrow = endOfDay(clock.now());
  const { rows } = await run('SELECT date FROM stat WHERE date >= ?', [tomorrow]);
  const laterDays = new Set(rows.map(({ date }) => endOfDay(Number(date))));
  return laterDays.size < LATER_DAYS_OF_A_CLOCK_BEHIND ? tomorrow : Number.MAX_SAFE_INTEGER;
}
