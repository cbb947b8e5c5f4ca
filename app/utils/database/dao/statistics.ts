import { clock } from '../../../platform/clock';
import type { Run, SqlValue } from '../../../platform/sql/SqlEngine';
import { DAY_MS } from '../../base/dates';
import { CONST } from '../../constants/Constants';
import { DBSQL } from '../DBSQL';
import { SQL_OWN_STAT } from '../sync/syncTables';
import { endOfDay, historyEnd } from './historyEnd';

/** One figure of the learner's history. `date` is in milliseconds, `value` a number as text. */
export type StatRow = { id: number; date: number; name: string; value: string };

const daysAgo = (days: number) => clock.now() - days * DAY_MS;

/** Adds to the figure of today. The running totals take its place instead. */
export const addUserStat = (name: string, value: number): Promise<void> => addUserStats({ [name]: value });

/** The same for several figures that belong together. */
export const addUserStats = (values: Record<string, number>): Promise<void> => DBSQL.transaction((run) => writeUserStats(run, values));

/** The same within a transaction. */
export async function writeUserStats(run: Run, values: Record<string, number>): Promise<void> {
  const endMs = await historyEnd(run);
  for (const [name, value] of Object.entries(values)) {
    await writeDay(run, name, value, await newDate(run, name, endMs));
    if (CONST.ACCUMULATIVE_STAT_NAMES.includes(name)) await raiseWaitingTotals(run, name, value, endMs);
  }
}

/** Adds to the figure of today by this device's clock, whatever other rows are dated: days to come would swallow all until then. */
export const addOrUpdateDailyUsageStat = (name: string, value: number): Promise<void> =>
  DBSQL.transaction((run) => writeDay(run, name, value, clock.now()));

/**
 * Today's row takes the value and the date. With a date ahead of the clock, the rows until that day count as today's.
 * Each device has a row of its own: of two that added to the same one, a sync would keep only one count.
 */
async function writeDay(run: Run, name: string, value: number, date: number): Promise<void> {
  const isTotal = CONST.ACCUMULATIVE_STAT_NAMES.includes(name);
  const { rows } = await run(
    `SELECT id, CAST(value AS INTEGER) AS number FROM stat WHERE name = ? AND date > ? AND date < ? AND ${SQL_OWN_STAT}
      ORDER BY ${isTotal ? 'number DESC' : 'id'} LIMIT 1`,
    [name, new Date(clock.now()).setHours(0, 0, 0, 0), endOfDay(date)],
  );
  const { id = null, number = 0 } = rows[0] ?? {};
  const sum = isTotal ? value : Number(number) + value;
  await run('INSERT OR REPLACE INTO stat (id, date, name, value) VALUES (?, ?, ?, ?)', [id, date, name, `${sum}`]);
}

/** Now, or just after the history's newest row when the clock is behind it. The days of a streak depend on their own rows only. */
async function newDate(run: Run, name: string, endMs: number): Promise<number> {
  const { rows } = CONST.LEARNING_STREAK_STAT_NAMES.includes(name)
    ? await run('SELECT max(date) AS newest FROM stat WHERE date < ? AND name = ?', [endMs, name])
    : await run('SELECT max(date) AS newest FROM stat WHERE date < ?', [endMs]);
  const newest = Number(rows[0]!.newest);
  const now = clock.now();
  return now < newest ? Math.min(newest + 1, endMs - 1) : now;
}

/** A total that waits for its day keeps up, or it would be a fall on that day. A 0 stays: raised, it would be a day of learning. */
async function raiseWaitingTotals(run: Run, name: string, total: number, endMs: number): Promise<void> {
  const sql = 'UPDATE stat SET value = ? WHERE name = ? AND date >= ? AND CAST(value AS INTEGER) BETWEEN 1 AND ?';
  await run(sql, [`${total}`, name, endMs, total - 1]);
}

/** A running total never falls. Raises what does since the date, such as rows that came from another device. */
export const ensureStatValuesGoUp = (sinceMs: number, name: string): Promise<void> =>
  DBSQL.transaction(async (run) => {
    const { rows } = await run(
      `SELECT id, value FROM stat WHERE name = ? AND date >= ifnull((SELECT max(date) FROM stat WHERE name = ? AND date < ?), ?)
        ORDER BY date`,
      [name, name, sinceMs, sinceMs],
    );
    let highest = -1;
    for (const { id, value } of rows) {
      // What is no number is neither above nor below anything.
      const number = Number.parseFloat(`${value}`);
      if (number > highest) highest = number;
      else if (number < highest) await run('UPDATE stat SET value = ? WHERE id = ?', [`${highest}`, id!]);
    }
  });

/** Every read goes through here, so that none sees a row that waits for its day. */
const read = async <Row extends object>(columns: string, rest: string, params: SqlValue[], run = DBSQL.run): Promise<Row[]> =>
  (await run(`SELECT ${columns} FROM stat WHERE date < ? AND ${rest}`, [await historyEnd(run), ...params])).rows as Row[];

const select = (rest: string, ...params: SqlValue[]) => read<StatRow>('*', rest, params);

export const getMostRecentNamedStatByDate = (name: string, beforeMs?: number) => readNewestStat(DBSQL.run, name, beforeMs);

/** The same within a transaction. */
export const readNewestStat = async (run: Run, name: string, beforeMs = Number.MAX_SAFE_INTEGER): Promise<StatRow | undefined> =>
  (await read<StatRow>('*', 'name = ? AND date < ? ORDER BY date DESC LIMIT 1', [name, beforeMs], run))[0];

// Days of 24 hours, back from now
export const getUserStatsLastWeek = (name: string) => select('name = ? AND date > ?', name, daysAgo(7));
export const getUserStats2WeeksAgo = (name: string) => select('name = ? AND date > ? AND date < ?', name, daysAgo(14), daysAgo(7));
export const getUserStatsLast30Days = (name: string) => select('name = ? AND date > ? AND date < ?', name, daysAgo(30), clock.now());

/** The rows of two figures that are above 0, oldest first. With a limit, only the newest ones. */
export const getUserStatsTwoStats = async (name1: string, name2: string, limit = 0): Promise<StatRow[]> =>
  (await select('name IN (?, ?) AND CAST(value AS REAL) > 0 ORDER BY date DESC, id DESC LIMIT ?', name1, name2, limit || -1)).reverse();

/** The newest of these rows, newest first. Without a limit, all of them in their own order. */
export async function getUserStatsTwoStatsLimited(name1: string, name2: string, limit = 0): Promise<StatRow[]> {
  const rows = await getUserStatsTwoStats(name1, name2, limit);
  return limit ? rows.reverse() : rows;
}

/** The highest value before the time; null when there is none. */
export async function getStatValueXTimeBack(timeMs: number, name: string): Promise<number | null> {
  const [row] = await read<{ highest: number | null }>('max(CAST(value AS INTEGER)) AS highest', 'name = ? AND date < ?', [name, timeMs]);
  return row!.highest;
}

/** What came since the time, shared out over the days by which the app judges the learner's speed. */
export async function getAverageByDayXTimeBack(timeMs: number, name: string): Promise<number> {
  const [row] = await read<{ sum: number }>('total(value) AS sum', 'name = ? AND date > ?', [name, timeMs]);
  return row!.sum / CONST.VELOCITY_CALCULATION_DAYS;
}

export const getFirstStatDate = async (name: string): Promise<number | undefined> =>
  (await select('name = ? ORDER BY date LIMIT 1', name))[0]?.date;
