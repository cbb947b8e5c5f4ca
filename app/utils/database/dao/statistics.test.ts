/*
 * Checks how the learner's daily figures are written, repaired and read back. The clock stands at
 * a fixed noon, and dates are given as hours from it, so a row at 11 is still today and one at 13
 * is tomorrow. Each test starts with an empty stat table and either writes through the statistics
 * functions or inserts rows directly to set up a history.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DBSQL } from '../DBSQL';
import { openTestCourse } from '../testCourse';
import * as statistics from './statistics';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const noon = new Date(2024, 4, 15, 12).getTime();

/** The rows of a statistic, as hours from that noon and values. */
async function rowsOf(name: string) {
  const rows = await DBSQL.select<statistics.StatRow>('SELECT * FROM stat WHERE name = ? ORDER BY date, id', [name]);
  return rows.map(({ date, value }) => [(date - noon) / HOUR, value]);
}
const add = (name: string, ...rows: [hours: number, value: string][]) =>
  DBSQL.batch(rows.map(([hours, value]) => ['INSERT INTO stat (date, name, value) VALUES (?, ?, ?)', [noon + hours * HOUR, name, value]]));

beforeEach(async () => {
  // Only Date is faked, so timers that asynchronous work may wait for keep running. The clock is
  // set before the course opens, so that whatever opening it writes is dated by it.
  vi.useFakeTimers({ now: noon, toFake: ['Date'] });
  await openTestCourse();
  await DBSQL.run('DELETE FROM stat');
});
afterEach(() => vi.useRealTimers());

// Reviews add up, 5 + 3 = 8, and the row takes the later date. Totals are replaced, even by a
// lower value on the same day, as 30 by 28. The stored 12.7 is read as the integer 12 before 3 is
// added, which gives 15.
it.each([
  // name, [hours, value] written → rows
  [
    'nbCardReviewed',
    [
      [0, 5],
      [3, 3],
      [24, 4],
    ],
    [
      [3, '8'],
      [24, '4'],
    ],
  ],
  [
    'nbCardKnown',
    [
      [-24, 118],
      [-3, 120],
      [-2, 125],
    ],
    [
      [-24, '118'],
      [-2, '125'],
    ],
  ],
  [
    'nbCardMature',
    [
      [0, 30],
      [1, 28],
    ],
    [[1, '28']],
  ],
  [
    'reviewThinkingTime',
    [
      [0, 12.7],
      [1, 3],
    ],
    [[1, '15']],
  ],
  // The day changes at midnight, not after 24 hours.
  [
    'dailyAppTime',
    [
      [11, 60],
      [13, 120],
    ],
    [
      [11, '60'],
      [13, '120'],
    ],
  ],
] as [string, [number, number][], [number, string][]][])('keeps one row a day of %s', async (name, written, rows) => {
  for (const [hours, value] of written) {
    vi.setSystemTime(noon + hours * HOUR);
    await statistics.addUserStat(name, value);
  }
  expect(await rowsOf(name)).toEqual(rows);
});

it('never dates a row before the newest one, when the clock is behind', async () => {
  await add('dailyAppTime', [2, '5']);
  await statistics.addUserStat('nbCardMature', 3);
  // What another statistic is dated moves no day of the streak.
  await statistics.addUserStat('nbCardKnown', 3);
  // One millisecond after the newest row, which is two hours ahead of the clock.
  expect(await rowsOf('nbCardMature')).toEqual([[2 + 1 / HOUR, '3']]);
  expect(await rowsOf('nbCardKnown')).toEqual([[0, '3']]);
});

it('counts the time in the app day by day, though another device dated a row ahead', async () => {
  // This row is ten days ahead. Had its date been taken for today's, the minutes of all the days
  // until then would go into one row.
  await add('dailyAppTime', [240, '5']);
  for (const hours of [0, 1, 24]) {
    vi.setSystemTime(noon + hours * HOUR);
    await statistics.addOrUpdateDailyUsageStat('dailyAppTime', 60);
  }
  expect(await rowsOf('dailyAppTime')).toEqual([
    [1, '120'],
    [24, '60'],
    [240, '5'],
  ]);
});

it('stores figures that belong together, or none of them', async () => {
  // The trigger fails the second insert. nbCardMature is written first, so an empty result shows
  // that the transaction took it back.
  await DBSQL.run("CREATE TRIGGER full BEFORE INSERT ON stat WHEN new.name = 'nbCardKnown' BEGIN SELECT raise(ABORT, 'full'); END");
  await expect(statistics.addUserStats({ nbCardMature: 1, nbCardKnown: 2 })).rejects.toThrow('full');
  expect(await rowsOf('nbCardMature')).toEqual([]);
});

// The last row before the given hour sets the height to keep. From -2 that is the 3 at hour -3, so
// the 3 stays and only the 6 after the 7 is raised. From -3 it is the 5, which raises the 3 as
// well. The empty value is no number and is passed over.
it.each([
  // repaired from → values
  [-100, ['0', '5', '5', '', '7', '7']],
  [-2, ['0', '5', '3', '', '7', '7']],
  [-3, ['0', '5', '5', '', '7', '7']],
  [2, ['0', '5', '3', '', '7', '6']],
])('raises what fell since hour %d', async (hours, values) => {
  await add('nbCardKnown', [-5, '0'], [-4, '5'], [-3, '3'], [-2, ''], [-1, '7'], [0, '6']);
  await statistics.ensureStatValuesGoUp(noon + hours * HOUR, 'nbCardKnown');
  expect((await rowsOf('nbCardKnown')).map(([, value]) => value)).toEqual(values);
});

// The last week has no upper bound at the clock, so the row an hour ahead counts, while the 30
// days end now and leave it out. The average is 3 + 4 + 5 = 12 over 30 days.
it('reads a period back from now', async () => {
  await add('nbCardReviewed', [-31 * 24, '1'], [-15 * 24, '2'], [-8 * 24, '3'], [-1, '4'], [1, '5']);
  const valuesOf = async (rows: Promise<statistics.StatRow[]>) => (await rows).map(({ value }) => value);
  expect(await valuesOf(statistics.getUserStatsLastWeek('nbCardReviewed'))).toEqual(['4', '5']);
  expect(await valuesOf(statistics.getUserStats2WeeksAgo('nbCardReviewed'))).toEqual(['3']);
  expect(await valuesOf(statistics.getUserStatsLast30Days('nbCardReviewed'))).toEqual(['2', '3', '4']);
  expect(await statistics.getFirstStatDate('nbCardReviewed')).toBe(noon - 31 * DAY);
  expect((await statistics.getMostRecentNamedStatByDate('nbCardReviewed'))?.value).toBe('5');
  expect(await statistics.getStatValueXTimeBack(noon - 10 * DAY, 'nbCardReviewed')).toBe(2);
  expect(await statistics.getAverageByDayXTimeBack(noon - 10 * DAY, 'nbCardReviewed')).toBe(12 / 30);
});

// Without rows, max gives null in SQLite and total gives 0, so the average needs no case of its
// own.
it('knows when there is nothing yet', async () => {
  expect(await statistics.getFirstStatDate('nbCardKnown')).toBeUndefined();
  expect(await statistics.getMostRecentNamedStatByDate('nbCardKnown')).toBeUndefined();
  expect(await statistics.getStatValueXTimeBack(noon, 'nbCardKnown')).toBeNull();
  expect(await statistics.getAverageByDayXTimeBack(0, 'nbCardKnown')).toBe(0);
});

// The 0 is left out, but 0.5 stays, because values are compared as real numbers. A limit keeps the
// newest rows, which the last function alone gives newest first.
it('gives two curves together, oldest first, or their newest part', async () => {
  await add('nbCardKnown', [-3, '1'], [-1, '10'], [0, '0']);
  await add('nbCardMature', [-2, '0.5']);
  const curves = async (limit?: number) =>
    (await statistics.getUserStatsTwoStats('nbCardKnown', 'nbCardMature', limit)).map(({ value }) => value);
  expect(await curves()).toEqual(['1', '0.5', '10']);
  expect(await curves(2)).toEqual(['0.5', '10']);
  expect(await statistics.getUserStatsTwoStatsLimited('nbCardKnown', 'nbCardMature', 2)).toMatchObject([{ value: '10' }, { value: '0.5' }]);
});
