import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ZORV } from '../base/ZORV';
import { DynValues } from './DynValues';
import { addProgress } from './dao/testProgress';
import { openTestCourse } from './testCourse';

const HOUR = 3_600_000;
const noon = new Date(2024, 4, 15, 12).getTime();
const events: [string, unknown][] = [];

beforeEach(async () => {
  vi.useFakeTimers({ now: noon, toFake: ['Date'] });
  await openTestCourse({ cards: Array(60).fill({}) });
  ZORV.course.open();
  await DynValues.refreshValues();
  await DynValues.resetReviewLimit();
  for (const name of ['nbCardKnownUpdated', 'nbCardToReviewUpdated', 'nbCardKnownAndReviewUpdated'] as const)
    DynValues.on(name, (payload) => events.push([name, payload]));
});
afterEach(() => {
  DynValues.off();
  events.length = 0;
  vi.useRealTimers();
});

it('counts anew after an hour, and announces it', async () => {
  await addProgress([1, 2]);
  expect(await DynValues.getNumberOfCardsToReview()).toBe(0);
  expect(events).toEqual([]);
  vi.setSystemTime(noon + HOUR);
  expect(await DynValues.getNumberOfCardsToReview()).toBe(2);
  expect(events).toEqual([['nbCardToReviewUpdated', 2]]);
});

it('refreshes both counts, once another course is there', async () => {
  ZORV.course.close();
  const refreshed = DynValues.refreshValues();
  await openTestCourse({ cards: [{}] });
  await addProgress([1]);
  expect(events).toEqual([]);
  ZORV.course.open();
  await refreshed;
  expect(events).toEqual([
    ['nbCardKnownUpdated', 1],
    ['nbCardToReviewUpdated', 1],
    ['nbCardKnownAndReviewUpdated', { nbCardKnown: 1, nbCardToReview: 1 }],
  ]);
});

it('offers one card less after each good answer, down to none', async () => {
  await addProgress(Array.from({ length: 60 }, (_, i) => i + 1));
  await DynValues.refreshValues();
  const badge = async () => DynValues.getNbCardsToReviewLimitedStr(await DynValues.getNumberOfCardsToReview());
  expect([await badge(), await DynValues.isNbCardsToReviewLimited(), DynValues.limitNbCardsToReview(60)]).toEqual(['50+', true, 50]);
  await DynValues.reviewCard();
  expect([await badge(), events.at(-1)]).toEqual(['49+', ['nbCardToReviewUpdated', 59]]);

  for (let i = 0; i < 50; i++) await DynValues.reviewCard();
  expect([await badge(), DynValues.isDoReview(9)]).toEqual(['0+', false]);
});
