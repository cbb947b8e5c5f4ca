/*
 * Runs the level queries against small test courses and compares ids and counts. Cards get their
 * ids from 1 up in the order of the list. The objective sits in a cached variable that is read
 * while a statement is built, so it is reset before each test and has to be set before the query
 * is made.
 */
import { beforeEach, expect, it } from 'vitest';
import { CachedVariable } from '../../variables/CachedVariable';
import { openTestCourse } from '../testCourse';
import * as levels from './levelCategories';
import { addProgress } from './testProgress';

const idsOf = (found: { id: number | string }[]) => found.map(({ id }) => id);
const setObjective = (objective: string) => CachedVariable.clearCacheAndSetForName('learningObjective', objective);
beforeEach(() => setObjective(''));

it('lists the levels that have more than one card, without bonuses', async () => {
  // Level 0 has two cards, since a page counts here. Level 1 is left with one, because the tag mem
  // marks a bonus and memory does not.
  const cards = [
    ...[{ level: 0 }, { level: 0, typeCard: 'PAGE' }],
    ...[{ level: 1 }, { level: 1, tags: 'a,mem' }],
    ...[{ level: 2 }, { level: 2, tags: 'memory' }],
  ];
  // The category of level 0 has no priority: the query takes null as 0.
  const categories = [2, 1, null].map((priority) => ({ id: `level_${priority ?? 0}`, priority }));
  await openTestCourse({ cards, categories });
  expect(idsOf(await levels.getLevelCategories())).toEqual(['level_0', 'level_2']);
});

it.each([
  ['', [1, 2, 3, 4], 2],
  ['speak', [4, 5], 1],
])('lists and counts the cards of a level for the objective "%s"', async (objective, ids, nbViewed) => {
  setObjective(objective);
  const [here, there] = [
    { level: '3', lvlSpeak: '1' },
    { level: '1', lvlSpeak: '3' },
  ];
  // By level, cards 1 to 4 are at 3; by lvlSpeak, cards 4 and 5 are. The page fits both ways and
  // is still left out.
  const cards = [here, here, here, { level: '3', lvlSpeak: '3' }, there, { level: '3', lvlSpeak: '3', typeCard: 'PAGE' }];
  await openTestCourse({ cards });
  await addProgress([1, 4], { tState: 2 });
  await addProgress([2], { tState: 0 });
  await addProgress([3], { tState: -11 });
  // The level comes from the id of its category.
  expect(idsOf(await levels.getCardsFromLevel('3'))).toEqual(ids);
  // Of the states 2, 0 and -11 only 2 counts as viewed: cards 1 and 4, or card 4 alone for
  // "speak", where card 5 has no progress.
  expect(await levels.getNbCardsFromLevel('3')).toEqual({ nbViewed, nbTotal: ids.length });
});

it('lists neither bonuses nor pages of the start', async () => {
  await openTestCourse({ cards: [{ tags: 'a,mature' }, { typeCard: 'PAGE_FULL', genre: 'START_WIZARD' }, { genre: 'man left' }, {}] });
  // Card 4 names no genre. IS NOT lets NULL through, where <> would drop the row.
  expect(idsOf(await levels.getCardsFromLevel(1))).toEqual([3, 4]);
});
