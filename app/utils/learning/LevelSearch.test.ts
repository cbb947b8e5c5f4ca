/*
 * Plays a learner through the level search and checks the levels tested, the verdict on a level,
 * the skipping of empty levels and the progress.
 */
import { expect, it } from 'vitest';
import { LevelSearch } from './LevelSearch';

/** A learner who knows all levels below theirs, and nothing above. */
function findLevel(search: LevelSearch, learnersLevel: number): number[] {
  const tested: number[] = [];
  while (!search.isFound()) {
    const level = search.getCurrentLevel();
    tested.push(level);
    while (!search.canAdvance()) level < learnersLevel ? search.markAsCorrect() : search.markAsInCorrect();
    search.advance();
  }
  return [...tested, search.getCurrentLevel()];
}

// Level 7 of 0 to 20: 10 is failed, leaving 0 to 9; 4 is passed, leaving 5 to 9; 7 is failed,
// leaving 5 to 6; 5 is passed, and 6 remains untested. With 5 to 6, failing 5 gives 4, below the
// minimum.
it.each([
  // levels, learner's level → levels tested, then the result
  [0, 20, 21, [10, 15, 18, 19, 20]],
  [0, 20, 7, [10, 4, 7, 5, 6]],
  [5, 6, 5, [5, 4]],
  [5, 6, 6, [5, 6]],
  [3, 3, 0, [3]],
])('searches the levels %i to %i for a learner of level %i', (min, max, level, tested) => {
  expect(findLevel(new LevelSearch(min, max, 3), level)).toEqual(tested);
});

it('judges a level by all its answers', () => {
  const search = new LevelSearch(0, 20, 3);
  search.markAsInCorrect();
  search.markAsCorrect();
  expect(search.canAdvance()).toBe(false);
  search.markAsCorrect();
  expect(search.canAdvance()).toBe(true);
  // The early mistake outweighs two right answers: 0 to 9 remains, whose middle is 4.
  search.advance();
  expect(search.getCurrentLevel()).toBe(4);
});

it('skips levels without test cards up to the last one', () => {
  const search = new LevelSearch(0, 2, 3);
  const levels = [1, 2, 3].map(() => {
    search.advanceForEmptyLevel();
    return search.getCurrentLevel();
  });
  expect(levels).toEqual([1, 2, 2]);
});

it('tells how far the test is', () => {
  const search = new LevelSearch(0, 20, 3);
  expect(search.getProgress()).toBe(0);
  search.markAsCorrect();
  // About 13.7 cards are expected, √21 × 3, so one answer makes 7.3 percent.
  expect(search.getProgress()).toBeCloseTo(7.3, 1);
  expect(new LevelSearch(4, 4, 3).getProgress()).toBe(100);
});
