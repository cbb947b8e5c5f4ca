/*
 * Checks how ReviewLimit counts down, survives a restart and starts afresh after a long pause,
 * with a faked date and a new instance standing for each restart.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { configuredMaximum, ReviewLimit } from './reviewLimit';

const MINUTE = 60_000;

beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers({ now: 0, toFake: ['Date'] });
});
afterEach(() => vi.useRealTimers());

it('goes on with the limit for an hour after its first change', () => {
  const limit = new ReviewLimit();
  // Three changes take 50 down to 47, but the hour runs from minute 0: minute 59 still finds 47,
  // minute 60 the full 50.
  for (const minute of [0, 40, 50]) {
    vi.setSystemTime(minute * MINUTE);
    limit.change(limit.value - 1);
  }
  const afterRestart = (minute: number) => {
    vi.setSystemTime(minute * MINUTE);
    return new ReviewLimit().value;
  };
  expect([59, 60].map(afterRestart)).toEqual([47, 50]);
});

it('starts from what the learner chose, and stays at 0 once it is used up', () => {
  localStorage.setItem('max_nb_cards_to_review_per_session', '1');
  const limit = new ReviewLimit();
  expect([configuredMaximum(), limit.value]).toEqual([1, 1]);
  limit.change(0);
  limit.change(-1);
  expect([limit.value, new ReviewLimit().value]).toEqual([0, 0]);
});

it('offers a whole review again in a tab that stayed open overnight', () => {
  const limit = new ReviewLimit();
  limit.change(0);
  vi.setSystemTime(90 * MINUTE);
  expect(limit.value).toBe(0);
  // The pause exceeds two hours, so counting restarts at 50 and the start time is written anew;
  // otherwise the restart would read 50, not 49.
  vi.setSystemTime(20 * 60 * MINUTE);
  limit.change(limit.value - 1);
  expect([limit.value, new ReviewLimit().value]).toEqual([49, 49]);
});
