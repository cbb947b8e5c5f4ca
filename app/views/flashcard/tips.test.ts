import { expect, it } from 'vitest';
import { checkIfCardIsTooDifficult } from './tips';

it.each([
  [0, 0, false],
  [3, 3, false],
  [4, 3, true],
  [27, 19, false], // 70.4 %
  [17, 12, true], // 70.6 %
])('of %i answers %i failed: too difficult is %s', (reps, noCount, expected) =>
  expect(checkIfCardIsTooDifficult({ reps, noCount })).toBe(expected),
);
