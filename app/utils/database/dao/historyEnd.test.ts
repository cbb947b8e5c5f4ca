import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DAY_MS } from '../../base/dates';
import { Statistics } from '../../learning/Statistics';
import { CachedVariable } from '../../variables/CachedVariable';
import { DBDAO } from '../DBDAO';
import { DBDAOStats } from '../DBDAOStats';
import { DBSQL } from '../DBSQL';
import { openTestCourse } from '../testCourse';
import type { StatRow } from './statistics';
import { addProgress } from './testProgress';

const timeOf = (day: number, hour = 12) => new Date(2024, 4, 15 + day, hour).getTime();
const dayOf = (timeMs: number) => Math.round((new Date(timeMs).setHours(12) - timeOf(0)) / DAY_MS);
const setClock = (day: number, hour?: number) => vi.setSystemTime(timeOf(day, hour));

/** What is stored of a figure, as "day: value". */
async function stored(name: string): Promise<string[]> {
  const rows = await DBSQL.select<StatRow>('SELECT * FROM stat WHERE name = ? ORDER BY date', [name]);
  return rows.map(({ date, value }) => `${dayOf(date)}: ${value}`);
}

let known: number;

/** On each of these days by the device's clock: one new card, ten reviews, a minute of thought, and a look at the streak. */
async function learnOn(...days: number[]): Promise<void> {
  for (const day of days) {
    setClock(day);
    await addProgress([++known], { interval: 30 });
    await DBDAOStats.saveCardsUserStats();
    await DBDAOStats.updateReviewedCardsStats(10);
    await DBDAO.addUserStat('reviewThinkingTime', 60);
    await Statistics.getCurrentLearningStreak();
  }
}

const figures = async () => ({
  streak: await Statistics.getCurrentLearningStreak(),
  best: await Statistics.getAllTimeLearningStreak(),
  learnedThisWeek: await Statistics.getWeeklyNumberOfCardsLearned(),
  reviewedThisWeek: await Statistics.getWeeklyNumberOfCardsReviewed(),
  curve: (await Statistics.getProgress()).known.slice(1).map(([date]) => dayOf(date)),
});

beforeEach(async () => {
  vi.useFakeTimers({ now: timeOf(0), toFake: ['Date'] });
  known = 0;
  await openTestCourse();
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
});
afterEach(() => vi.useRealTimers());

it('the streak and the history go on after one lesson with the clock a month ahead', async () => {
  await learnOn(0, 1, 30);
  setClock(1, 13);
  expect(await figures()).toEqual({ streak: 2, best: 2, learnedThisWeek: 2, reviewedThisWeek: 20, curve: [0, 1] });

  await learnOn(2, 3);
  expect(await figures()).toEqual({ streak: 4, best: 4, learnedThisWeek: 5, reviewedThisWeek: 40, curve: [0, 1, 2, 3] });
  expect(await stored('nbCardReviewed')).toEqual(['0: 10', '1: 10', '2: 10', '3: 10', '30: 10']);
  expect(await stored('nbCardMature')).toEqual(['0: 1', '1: 2', '2: 4', '3: 5', '30: 5']);
  expect(await DBDAO.getAverageByDayXTimeBack(0, 'reviewThinkingTime')).toBe((4 * 60) / 30);

  // The lesson of the future keeps no streak alive either.
  setClock(8);
  expect(await Statistics.getCurrentLearningStreak()).toBe(0);
});

it('that lesson counts once its day comes, and shares its rows with the lessons of that day', async () => {
  await learnOn(0, 30, 28, 29);
  setClock(30, 0);
  expect(await figures()).toEqual({ streak: 3, best: 3, learnedThisWeek: 3, reviewedThisWeek: 30, curve: [0, 28, 29, 30] });

  await learnOn(30);
  expect(await stored('nbCardKnown')).toEqual(['0: 1', '28: 3', '29: 4', '30: 5']);
  expect(await stored('nbCardReviewed')).toEqual(['0: 10', '28: 10', '29: 10', '30: 20']);
});

it('its old total does not make a later day without a new card look like one of learning', async () => {
  await learnOn(0, 30, 1, 2);
  setClock(31);
  await DBDAOStats.saveCardsUserStats();
  expect((await figures()).curve).toEqual([0, 1, 2, 30]);
});

it('a first start with the clock ahead brings no day of learning', async () => {
  await learnOn(-30);
  setClock(0);
  expect(await Statistics.getCurrentLearningStreak()).toBe(0);
});

it.each([
  // days learned before the clock says day 0 → known cards stored after a lesson then, streak
  [[1, 2], ['0: 3', '1: 3', '2: 3'], 1],
  [[1, 2, 3], ['1: 1', '2: 2', '3: 4'], 3],
])('takes the clock to be behind from three later days on: %j', async (days, rows, streak) => {
  await DBSQL.run('DELETE FROM stat');
  await learnOn(...days);
  await CachedVariable.set('currentLearningStreak', 0);
  await learnOn(0);
  expect(await stored('nbCardKnown')).toEqual(rows);
  expect(await Statistics.getCurrentLearningStreak()).toBe(streak);
});

it('a row of the last millisecond of today pushes nothing into tomorrow', async () => {
  await DBSQL.run("UPDATE stat SET date = ? WHERE name = 'nbCardReviewed'", [timeOf(1, 0) - 1]);
  await learnOn(0);
  expect(await stored('nbCardReviewed')).toEqual(['0: 10']);
});
