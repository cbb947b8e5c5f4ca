import { expect, it } from 'vitest';
import { currentStreak } from './learningDays';

/** Every choice of the last seven days before today, the latest first. */
const histories = Array.from({ length: 2 ** 7 }, (_, choice) => [1, 2, 3, 4, 5, 6, 7].filter((day) => choice & (1 << (day - 1))));

it.each([0, 1, 2, 3])('no practice lowers a streak, whatever was saved, and the next day begins with it: %i joker days', (jokerDays) => {
  for (const days of histories) {
    for (let saved = 0; saved < 9; saved++) {
      const before = currentStreak(days, jokerDays, saved);
      const after = currentStreak([0, ...days], jokerDays, Math.max(saved, before));
      const nextDay = currentStreak([1, ...days.map((day) => day + 1)], jokerDays, Math.max(saved, after));
      expect
        .soft([after >= before, nextDay], `learned ${days} days ago, with ${saved} saved: ${before}, then ${after}`)
        .toEqual([true, after]);
    }
  }
});
