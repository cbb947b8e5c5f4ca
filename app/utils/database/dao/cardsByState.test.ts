import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { openTestCourse } from '../testCourse';
import * as cards from './cardsByState';
import { addProgress } from './testProgress';

const HOUR = 3600;
const start = 1_700_000_000;
const idsOf = (found: { id: number }[]) => found.map(({ id }) => id);

beforeEach(() => vi.useFakeTimers({ now: start * 1000, toFake: ['Date'] }));
afterEach(() => vi.useRealTimers());

it('keeps the time for reviews until it has passed', () => {
  const at = (minutes: number) => {
    vi.setSystemTime((start + minutes * 60) * 1000);
    return cards.getTimeForReview() / 1000 - start;
  };
  expect([0, 59, 61].map(at)).toEqual([HOUR, HOUR, 61 * 60 + HOUR]);
});

it('reviews what is due within the hour, lowest level first', async () => {
  vi.setSystemTime((start + 10 * HOUR) * 1000);
  const due = cards.getTimeForReview() / 1000;
  await openTestCourse({
    cards: [{ level: '3' }, { level: '2' }, {}, {}, { typeCard: 'PAGE' }, { typeCard: 'PAGE_FULL', level: '4' }, {}],
  });
  await addProgress([1, 2, 5, 6], { due: due - 0.5, tState: 0 });
  await addProgress([3], { due });
  await addProgress([4], { due: 0, tState: -11 });
  expect(idsOf(await cards.getCardsToReview(50))).toEqual([2, 1, 6]);
  expect(idsOf(await cards.getCardsToReview(1))).toEqual([2]);
});

it('lists cards by their state', async () => {
  await openTestCourse({ cards: [...Array(9).fill({}), { typeCard: 'PAGE' }] });
  const states = [-50, -50, -100, -11, -11, 0, 1, 2, -1000, 1];
  for (const [i, tState] of states.entries()) await addProgress([i + 1], { tState, firstViewTime: i, due: 100 - i, favourite: i % 2 });
  expect(idsOf(await cards.getCardsNoLearn())).toEqual([1, 2]);
  expect(idsOf(await cards.getCardsLearned())).toEqual([3]);
  expect(idsOf(await cards.getCardsToLearnAll())).toEqual([5, 4]);
  expect(idsOf(await cards.getCardsLearning())).toEqual([10, 8, 7, 6]);
  expect(idsOf(await cards.getCardsLearnt(2))).toEqual([8, 7]);
  expect(idsOf(await cards.getFavouriteCards(9)).sort()).toEqual([10, 2, 4, 6, 8]);
});
