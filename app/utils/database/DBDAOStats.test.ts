import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Logger } from '../base/Logger';
import { CachedVariable } from '../variables/CachedVariable';
import { DBDAOStats } from './DBDAOStats';
import { DBSQL } from './DBSQL';
import { getNbCardsToReviewMultipleDates } from './dao/counts';
import { addProgress } from './dao/testProgress';
import { openTestCourse } from './testCourse';

const HOUR = 3_600_000;
const noon = new Date(2024, 4, 15, 12).getTime();
const dueIn = (hours: number) => (noon + hours * HOUR) / 1000;

beforeEach(async () => {
  vi.useFakeTimers({ now: noon, toFake: ['Date'] });
  await openTestCourse({ cards: [{}, {}, {}, { typeCard: 'PAGE' }, { typeCard: 'PAGE_FULL' }] });
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
});
afterEach(() => vi.useRealTimers());

async function figures() {
  const { get_nbTotalStats, get_nbCardKnown, get_nbCardMature, get_nbCardToReview, get_nbCardToReviewForSync } = DBDAOStats;
  const counts = [get_nbTotalStats, get_nbCardKnown, get_nbCardMature, get_nbCardToReview, get_nbCardToReviewForSync];
  return Promise.all(counts.map((count) => count()));
}

it('starts with nothing', async () => {
  expect(await figures()).toEqual([0, 0, 0, 0, 0]);
  expect(await DBDAOStats.get_nbUserCard()).toBe(0);
  expect(await DBDAOStats.get_averageTimeByCard()).toBe(0);
  vi.setSystemTime(noon + HOUR);
  expect(await DBDAOStats.get_nbDay()).toBe(3600);
});

it.each([
  // what, card, progress → seen, known, mature, to review, to review for the server
  ['in the learning stack', 1, { tState: -11 }, [1, 0, 0, 0, 0]],
  ['out of review after an answer', 1, { tState: -50, reponseNb: 1, interval: 30 }, [1, 1, 0, 0, 0]],
  ['not yet mature', 1, { interval: 20, due: dueIn(24) }, [1, 1, 0, 0, 0]],
  ['mature', 1, { interval: 20.5, due: dueIn(24) }, [1, 1, 1, 0, 0]],
  ['due within the hour', 1, { due: dueIn(0.5) }, [1, 1, 0, 1, 0]],
  ['due', 1, { due: dueIn(-1) }, [1, 1, 0, 1, 1]],
  ['due as a page', 4, { due: dueIn(-1) }, [1, 1, 0, 0, 1]],
  ['due as a full page', 5, { due: dueIn(-1) }, [1, 1, 0, 1, 1]],
  ['due and no longer there', 99, { due: dueIn(-1) }, [1, 1, 0, 0, 1]],
])('counts a card %s', async (_, id, progress, expected) => {
  await addProgress([id], progress);
  expect(await figures()).toEqual(expected);
});

it('counts what is due at any time', async () => {
  await addProgress([1], { due: dueIn(-1) });
  await addProgress([2], { due: dueIn(20) });
  await addProgress([3], { due: dueIn(30) });
  expect(await DBDAOStats.get_nbCardToReview(noon + 25 * HOUR)).toBe(2);
  expect(await DBDAOStats.get_nbCardToReview('')).toBe(1);
  expect(await DBDAOStats.get_nbCardToReviewTomorrow()).toBe(2);
  const times = [noon, noon + 21 * HOUR + 0.5, noon + 31 * HOUR];
  expect([...(await getNbCardsToReviewMultipleDates(times))]).toEqual([
    [noon, 1],
    [noon + 21 * HOUR, 2],
    [noon + 31 * HOUR, 3],
  ]);
});

it('shows 0 for what cannot be read, and does not report it to the server', async () => {
  vi.spyOn(Logger, 'error').mockReturnValue();
  await DBSQL.run('DROP TABLE card_stat');
  expect(await DBDAOStats.get_nbCardKnown()).toBe(0);
  expect(await DBDAOStats.get_nbCardToReviewForSync()).toBeNull();
  expect(await getNbCardsToReviewMultipleDates([noon])).toEqual(new Map());
  await expect(DBDAOStats.getStatsLocalDB()).rejects.toThrow('card_stat');
  await expect(DBDAOStats.saveCardsUserStats()).rejects.toThrow('card_stat');
});

it('notes the known cards only on days that bring some', async () => {
  const valuesOf = async (name: string) =>
    (await DBSQL.select<{ value: string }>("SELECT value FROM stat WHERE name = ? AND value <> '0'", [name])).map(({ value }) => value);
  await DBDAOStats.saveCardsUserStats();
  expect(await valuesOf('nbCardMature')).toEqual([]);

  for (const [day, ids] of [[1], [], [2, 3]].entries()) {
    vi.setSystemTime(noon + day * 24 * HOUR);
    await addProgress(ids, { interval: 30 });
    await DBDAOStats.saveCardsUserStats();
  }
  expect(await valuesOf('nbCardKnown')).toEqual(['1', '3']);
  expect(await valuesOf('nbCardMature')).toEqual(['1', '1', '3']);
});

it('a sync that writes while the known cards are counted adds no day to the streak', async () => {
  const yesterday = noon - 24 * HOUR;
  const add = 'INSERT INTO stat (date, name, value) VALUES (?, ?, ?)';
  await DBSQL.run('DELETE FROM stat');
  await addProgress([1]);
  await DBSQL.run(add, [yesterday, 'nbCardKnown', '1']);

  const saved = DBDAOStats.saveCardsUserStats();
  const synced = [addProgress([2]), DBSQL.run(add, [yesterday + HOUR, 'nbCardKnown', '2'])];
  await Promise.all([saved, ...synced]);
  expect(await DBDAOStats.get_nbCardKnown()).toBe(2);
  expect(await DBDAOStats.get_currentLearningStreak()).toBe(1);
});

it.each([
  // hours since the last completed run → on
  [undefined, false],
  [11, true],
  [35, true],
  [37, false],
])('with the daily run completed %j hours ago, the mark is %j', async (hours, isOn) => {
  if (hours) await CachedVariable.set('lastCompletedDailyStreak', noon - hours * HOUR);
  await CachedVariable.loadAll();
  expect(DBDAOStats.hasDailyStreakStats()).toBe(isOn);
});
