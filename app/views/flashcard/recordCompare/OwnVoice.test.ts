import { expect, it } from 'vitest';
import { getRecordTime } from './OwnVoice';

it.each([
  // seconds of the card's sound, in a review, milliseconds to repeat it
  [-1, false, 10_000],
  [-1, true, 5000],
  [2, false, 5333],
  [2, true, 5333],
  [8, false, 11_333],
  [8, true, 5667],
])('a sound of %i s (review: %s) can be repeated for %i ms', (seconds, isReview, time) => {
  expect(Math.round(getRecordTime(seconds, isReview))).toBe(time);
});
