import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { random } from '../../platform/random';
import { type CardRecord, cardClass } from '../database/cardClass';
import { type Ease, SRS } from './SRS';

const now = 1_700_000_000.5;
const DAY = 86_400;

beforeEach(() => void vi.useFakeTimers({ now: now * 1000, toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers().restoreAllMocks());

/** Answered on time, unless `before` says otherwise. */
function answered(ease: Ease, before: Partial<CardRecord>, chance = 0.5): CardRecord {
  vi.spyOn(random, 'next').mockReturnValue(chance);
  const card = { ...cardClass, due: now, ...before };
  SRS.updateCardAfterAnswer(card, ease);
  return card;
}

const fresh = {};
const known = { reps: 4, successive: 3 };
const failed = { reps: 5, interval: 0, factor: 1.9 };
const late = (days: number) => ({ due: now - days * DAY });

it.each<[string, Ease, Partial<CardRecord>, interval: number, factor: number]>([
  // With the chance of 0.5 a first interval is the middle of its range, and a later one has no fuzz.
  ['new', 1, fresh, 0, 2.5],
  ['new', 2, fresh, 0.4165, 2.5],
  ['new', 3, fresh, 4, 2.5],
  ['new', 4, fresh, 8, 2.6],
  ['new, whatever its factor', 4, { factor: 1.5 }, 8, 2.6],
  ['failed before', 1, failed, 0, 1.9],
  ['failed before', 3, failed, 4, 1.9],
  ['failed before and a year late', 3, { ...failed, ...late(365) }, 4, 1.9],

  ['known', 0, { ...known, interval: 13 }, 0, 2.3],
  ['mature', 1, { ...known, interval: 100 }, 0, 2.3],
  ['known', 2, { ...known, interval: 10 }, 12, 2.35],
  ['known', 3, { ...known, interval: 10 }, 25, 2.5],
  ['known', 4, { ...known, interval: 10 }, 32.5, 2.6],
  // The new interval decides about the factor: 7.2 days, not 6.
  ['nearly learnt', 2, { ...known, interval: 5 }, 6, 2.5],
  ['nearly learnt', 2, { ...known, interval: 6 }, 7.2, 2.35],

  ['4 days late', 2, { ...known, interval: 10, ...late(4) }, 13.2, 2.35],
  ['4 days late', 3, { ...known, interval: 10, ...late(4) }, 30, 2.5],
  ['4 days late', 4, { ...known, interval: 10, ...late(4) }, 45.5, 2.6],
  ['4 days early', 3, { ...known, interval: 10, ...late(-4) }, 25, 2.5],

  ['of a short interval', 2, { ...known, interval: 0.4 }, 2.1, 2.5],
  ['of a short interval, 2 days late', 3, { ...known, interval: 0.17, ...late(2) }, 6.875, 2.5],
  ['of half a day', 3, { ...known, interval: 0.5 }, 1.25, 2.5],
  ['of 4 hours', 3, { ...known, interval: 0.166 }, 0.415, 2.5],

  ['known for decades', 3, { ...known, interval: 30_000 }, 36_500, 2.5],
  ['hard to remember', 1, { ...known, interval: 9, factor: 1.4 }, 0, 1.3],
])('schedules a card %s, answered with %i', (_, ease, before, interval, factor) => {
  const card = answered(ease, before);
  expect(card.interval).toBeCloseTo(interval, 9);
  expect(card.factor).toBeCloseTo(factor, 9);
  expect(card.due).toBeCloseTo(now + interval * DAY, 3);
  expect(card).toMatchObject({
    lastInterval: before.interval ?? 0,
    lastDue: before.due ?? now,
    lastFactor: before.factor ?? 2.5,
    isDue: 0,
  });
});

it.each<[Ease, number, min: number, max: number]>([
  [2, 0, 0.333, 0.5],
  [3, 0, 3, 5],
  [4, 0, 7, 9],
  [3, 10, 23.75, 26.25],
])('spreads the cards answered with %i after %i days', (ease, interval, min, max) => {
  const spread = [0, 1].map((chance) => answered(ease, { ...known, interval }, chance).interval);
  expect(spread[0]).toBeCloseTo(min, 9);
  expect(spread[1]).toBeCloseTo(max, 9);
});

it('counts the answers', () => {
  const before = { reps: 3, successive: 2, yesCount: 2, noCount: 1, interval: 9 };
  expect(answered(1, before)).toMatchObject({ reps: 4, successive: 0, yesCount: 2, noCount: 2, type: 0, modified: now });
  expect(answered(2, before)).toMatchObject({ reps: 4, successive: 3, yesCount: 3, noCount: 1, type: 1, modified: now });
});

it.each([
  ['new', { firstAnswered: 0 }, now],
  ['from the learning stack', { firstAnswered: 5, type: -11 }, now],
  ['that the stack offered again', { firstAnswered: 5, type: -1000 }, now],
  ['under review', { firstAnswered: 5, type: 0 }, 5],
])('dates the first answer of a card %s', (_, before, firstAnswered) => {
  expect(answered(1, before).firstAnswered).toBe(firstAnswered);
});

it.each([
  // thinking time, times before → total, average
  [60, { reps: 2, reviewTime: 30, averageTime: 15 }, 90, 30],
  [61, { reps: 2, reviewTime: 30, averageTime: 15 }, 30, 15],
  [8, { reps: 2, reviewTime: 30, averageTime: 0 }, 38, 8],
])('adds a thinking time of %i seconds', (thinkingTime, before, reviewTime, averageTime) => {
  expect(answered(3, { ...before, thinkingTime })).toMatchObject({ reviewTime, averageTime });
});

it('counts nothing but the time in a training step', () => {
  const card = { ...cardClass, thinkingTime: 7, reviewTime: 5, averageTime: 5 };
  SRS.updateCardInLearningMode(card);
  expect(card).toEqual({ ...cardClass, thinkingTime: 7, reviewTime: 12, averageTime: 7 });
});
