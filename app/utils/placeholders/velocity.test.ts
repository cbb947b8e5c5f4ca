/*
 * Checks the learner's pace against a real test database with a fixed clock. `start` sets up the
 * cards, the progress, the rows of statistics and the first run; the figures are then read through
 * the functions of `velocity`. What `velocity` writes to the local storage lands in `stored`,
 * where the tests look for the flag.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DBSQL } from '../database/DBSQL';
import { addProgress } from '../database/dao/testProgress';
import { SQLB } from '../database/SQLB';
import { openTestCourse } from '../database/testCourse';
import { CachedVariable } from '../variables/CachedVariable';
import * as velocity from './velocity';

const DAY = 86_400_000;
const now = new Date(2024, 4, 15, 12).getTime();
const stored = new Map<string, string>();

/** A learner who knows 100 of 1200 cards, took an hour for them and has rows of statistics so many days old. */
async function start(daysSinceFirstRun: number, rows: [name: string, daysAgo: number, value: number][]) {
  // The page at the end must not count as a card: the cap below stays at 1200.
  await openTestCourse({ cards: [...Array(1200).fill({}), { typeCard: 'PAGE' }] });
  await DBSQL.run('DELETE FROM stat');
  // 100 cards at 36 seconds each make the 3600 seconds of review.
  await addProgress(
    Array.from({ length: 100 }, (_, i) => i + 1),
    { totalDuration: 36 },
  );
  await DBSQL.batch(
    rows.map(([name, daysAgo, value]) => SQLB.buildInsertSQL('stat', { date: now - daysAgo * DAY, name, value: `${value}` })),
  );
  CachedVariable.clearCacheAndSetForName('FirstRunTime', now - daysSinceFirstRun * DAY);
}

beforeEach(() => {
  // Only `Date` stands still; timers go on, so that waiting for the database does not hang.
  vi.useFakeTimers({ now, toFake: ['Date'] });
  vi.stubGlobal('localStorage', { setItem: (key: string, text: string) => stored.set(key, text) });
  stored.clear();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// Row one has no figure older than 30 days, so 100 / 10 days = 10 a day, and 100 + 90 × 10 = 1000.
// Row two has one: (100 - 40) / 30 = 2, giving 280. Half a day counts as one, and 100 a day is
// capped by the 1100 cards left. 100 / 143 rounds to 0.7, and 90 × 0.7 must round to 63, not be
// cut to 62.
it.each([
  // days since the first run, known cards so many days ago → a day, in three months, faster than the last 30 days
  [
    10,
    [
      [20, 40],
      [1, 100],
    ],
    10,
    1000,
    true,
  ],
  [
    60,
    [
      [31, 40],
      [20, 40],
      [1, 100],
    ],
    2,
    280,
    false,
  ],
  [0.5, [], 100, 1200, true],
  [143, [], 0.7, 163, true],
])('%j days after the first run, with %j', async (days, known, aDay, inThreeMonths, isFaster) => {
  await start(
    days,
    known.map(([daysAgo, value]) => ['nbCardKnown', daysAgo!, value!]),
  );
  expect(await velocity.get_nbCardsByDay()).toBe(aDay);
  expect(await velocity.get_nbCardKnownIn3Months()).toBe(inThreeMonths);
  expect(stored.get('remove30DaysReference')).toBe(isFaster ? 'true' : undefined);
});

it('shares out the time of review over the days since the first run, at least one, or over the last 30', async () => {
  await start(0.5, []);
  expect(await velocity.get_averageTimeByDay()).toBe('3600.0');
  await start(60, [
    ['reviewThinkingTime', 40, 5000],
    ['reviewThinkingTime', 2, 100],
    ['reviewThinkingTime', 1, 50],
  ]);
  // The row 40 days old switches to the figures of the last 30 days but lies outside them itself:
  // (100 + 50) / 30 = 5.
  expect(await velocity.get_averageTimeByDay()).toBe('5.0');
});
