import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { settings } from '../../platform/settings';
import { DBDAOStats } from '../database/DBDAOStats';
import { DBSQL } from '../database/DBSQL';
import { openTestCourse } from '../database/testCourse';
import { CachedVariable } from '../variables/CachedVariable';
import { Statistics } from './Statistics';

const HOUR = 3_600_000;
const noon = new Date(2024, 4, 15, 12).getTime();

type Row = [hoursAgo: number, value: number, name?: string];
const add = (...rows: Row[]) =>
  DBSQL.batch(
    rows.map(([hoursAgo, value, name = 'nbCardKnown']) => [
      'INSERT INTO stat (date, name, value) VALUES (?, ?, ?)',
      [noon - hoursAgo * HOUR, name, `${value}`],
    ]),
  );

beforeEach(async () => {
  vi.useFakeTimers({ now: noon, toFake: ['Date'] });
  await openTestCourse();
  await DBSQL.run('DELETE FROM stat');
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it.each([
  // hours ago with a learned card, joker days, saved streak → current, best
  [[], 0, 0, 0, 0],
  [[], 0, 10, 10, 0],
  [[1], 0, 0, 1, 1],
  [[24], 0, 0, 1, 1],
  [[1, 3, 5], 0, 0, 1, 1],
  // Midnight parts the days, not 24 hours: 0:30 today, 23:30 yesterday, 0:30 the day before.
  [[11.5, 12.5, 59.5], 0, 0, 3, 3],
  [[24, 48], 0, 0, 2, 2],
  [[48, 72, 96], 0, 0, 0, 3],
  [[1, 24, 120, 144, 168], 0, 0, 2, 3],
  [[240], 0, 0, 0, 1],
  // A gap of three days, bridged and not
  [[1, 73, 97], 3, 0, 3, 3],
  [[1, 73, 97], 2, 0, 1, 2],
  // Another device knows more, until there is a break.
  [[1, 24], 0, 9, 9, 2],
  [[48, 72], 0, 2, 2, 2],
  [[48, 72], 0, 5, 0, 2],
  [[48], 0, 5, 5, 1],
  [[1, 24, 120], 0, 4, 4, 2],
  // The saved streak is one that ended: the new one does not go on from it.
  [[1, 144, 168, 192], 0, 3, 1, 3],
  [[720, 744], 0, 2, 0, 2],
  [[144], 0, 1, 0, 1],
  // The clock was ahead on one day and on two; with three later days it is behind.
  [[-30, 24], 0, 0, 1, 1],
  [[-48, -24, 1, 24], 0, 0, 2, 2],
  [[-72, -48, -24, 1, 24], 0, 0, 5, 5],
])(
  'learned %j hours ago, with %i joker days and a saved streak of %i: the streak is %i, the best one %i',
  async (hours, jokerDays, saved, current, best) => {
    await CachedVariable.set('learningStreakJokerDays', jokerDays);
    if (saved) await CachedVariable.set('currentLearningStreak', saved);
    await add(...hours.toSorted((a, b) => b - a).map((hour): Row => [hour, 5]));
    expect(await DBDAOStats.get_currentLearningStreak()).toBe(current);
    expect(await DBDAOStats.get_allTimeLearningStreak()).toBe(best);
    expect(Number(CachedVariable.getValueOrDefault('currentLearningStreak', 0))).toBe(Math.max(saved, current));
  },
);

it.each([
  // each day, with x for practice → the streak that home shows, before and after it
  ['x x x x', '0-1 1-2 2-3 3-4'],
  ['x x . x x x', '0-1 1-2 2 2-2 2-2 2-3'],
  ['x . x . x x', '0-1 1 1-1 1 1-1 1-2'],
  ['x x . . x', '0-1 1-2 2 2 0-1'],
  ['x x x . x x', '0-1 1-2 2-3 3 0-1 1-2'],
  ['x x . . x . x', '0-1 1-2 2 2 0-1 1 2-2'],
])('%s: %s', async (days, expected) => {
  const shown: string[] = [];
  // Made after practice for the next day, or on the day itself when the one before it was missed.
  let promised: number | undefined;
  for (const [day, mark] of days.split(' ').entries()) {
    vi.setSystemTime(noon + day * 24 * HOUR);
    const streaks = [await Statistics.getCurrentLearningStreak()];
    promised ??= await Statistics.getNextLearningStreak();
    if (mark === 'x') {
      await add([-day * 24, 5]);
      streaks.push(await Statistics.getCurrentLearningStreak());
      expect(streaks[1]).toBe(promised);
    }
    promised = mark === 'x' ? await Statistics.getNextLearningStreak() : undefined;
    shown.push(streaks.join('-'));
  }
  expect(shown.join(' ')).toBe(expected);
});

it('a day of reviews counts as one of learning, and a day without a card does not', async () => {
  await add([48, 5], [24, 3, 'nbCardReviewed'], [1, 0, 'nbCardReviewed'], [1, 2, 'nbCardMature']);
  expect(await Statistics.getCurrentLearningStreak()).toBe(2);
});

const DAY = 24;
it.each<[Row[], number, number]>([
  // rows → cards learned and reviewed this week
  [[], 0, 0],
  [
    [
      [30 * DAY, 100],
      [6 * DAY, 110],
      [1, 125],
    ],
    25,
    0,
  ],
  [
    [
      [2, 12],
      [1, 15],
    ],
    15,
    0,
  ],
  [[[8 * DAY, 40]], 0, 0],
  [
    [
      [8 * DAY, 40],
      [1, 38],
    ],
    0,
    0,
  ],
  // Weeks of 7 × 24 hours
  [
    [
      [7 * DAY + 1, 50, 'nbCardReviewed'],
      [7 * DAY - 1, 20, 'nbCardReviewed'],
      [1, 5, 'nbCardReviewed'],
    ],
    0,
    25,
  ],
])('%j: %i learned and %i reviewed this week', async (rows, learned, reviewed) => {
  await add(...rows);
  expect(await Statistics.getWeeklyNumberOfCardsLearned()).toBe(learned);
  expect(await Statistics.getWeeklyNumberOfCardsReviewed()).toBe(reviewed);
});

it('gives of 30 days the growth of a total, and the sum of amounts', async () => {
  await add([31 * DAY, 5], [20 * DAY, 10], [1, 25], [31 * DAY, 9, 'nbCardReviewed'], [DAY, 3, 'nbCardReviewed'], [1, 4, 'nbCardReviewed']);
  const names = ['nbCardKnown', 'nbCardReviewed', 'nbCardMature'];
  expect(await Promise.all(names.map(Statistics.getMonthlyStats))).toEqual([15, 7, 0]);
});

it('draws curves that begin at 0 and never fall', async () => {
  await add([72, 10], [48, 8], [48, 11], [24, 12], [1, 3, 'nbCardMature']);
  const { known, mature } = await Statistics.getProgress();
  const inHours = (curve: typeof known) => curve.map(([date, count]) => [(noon - date) / HOUR, count]);
  expect(inHours(known)).toEqual([
    [72 + 1 / 6, 0],
    [72, 10],
    [48, 10],
    [24, 12],
  ]);
  expect(inHours(mature)).toEqual([
    [1 + 1 / 6, 0],
    [1, 3],
  ]);
});

it('draws a long history from its newest part', async () => {
  await add(...Array.from({ length: 3010 }, (_, i): Row => [4000 - i, i + 1]));
  const { known, mature } = await Statistics.getProgress();
  expect([known.length, known[1]![1], known.at(-1)![1]]).toEqual([3001, 11, 3010]);
  expect(mature).toEqual([[noon - HOUR / 6, 0]]);
});

it('tells the support server, and nobody when there is none', async () => {
  const server = vi.fn(async (_address: string, _request: RequestInit) => Promise.reject(new TypeError('offline')));
  vi.stubGlobal('fetch', server);
  await Statistics.send('search', 'años & días');
  const [address, request] = server.mock.calls[0]!;
  expect(address).toMatch(
    /\/stat\?s\.name=search&s\.value=a%C3%B1os%20%26%20d%C3%ADas&s\.translation=en&s\.original=es&s\.version=1\.0&s\.plateform=web$/,
  );
  expect(request).toEqual({ method: 'POST' });

  const { supportHost } = settings;
  settings.supportHost = '';
  await Statistics.send('search', 'gato');
  settings.supportHost = supportHost;
  expect(server).toHaveBeenCalledTimes(1);
});
