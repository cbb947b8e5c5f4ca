/*
 * Checks which cards the learning, review, favourite, level test and page queries choose, and in
 * what order. The tests open a course whose card ids count from 1 in the order given, add progress
 * to some cards and compare the ids that come back. A card without a progress row counts as new.
 * The learner's level and objective live in a cache outside the database, so they are set again
 * before each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { random } from '../../../platform/random';
import { CachedVariable } from '../../variables/CachedVariable';
import { DBSQL } from '../DBSQL';
import { openTestCourse } from '../testCourse';
import * as selection from './selection';
import { addProgress } from './testProgress';

const idsOf = (found: { id: number }[]) => found.map(({ id }) => id);
const cardsOfLevels = (...levels: (number | null)[]) => levels.map((level) => ({ level }));

const learner = (level: number, objective = '') => {
  CachedVariable.clearCacheAndSetForName('Level', level);
  CachedVariable.clearCacheAndSetForName('learningObjective', objective);
};
beforeEach(() => learner(0));
afterEach(() => vi.restoreAllMocks());

// Cards 3 and 4 tie at 20 and follow card 1 at 30. Card 2 has progress in another state, so it is
// neither in the stack nor new, and card 5 fills the fourth place.
it('fills the learning stack up with new cards', async () => {
  await openTestCourse({ cards: cardsOfLevels(2, 1, 1, 1, 1, 1) });
  await addProgress([1], { tState: -11, firstViewTime: 30 });
  await addProgress([4, 3], { tState: -11, firstViewTime: 20 });
  await addProgress([2], { tState: 1 });
  const cards = await selection.getCardsToLearn(0, 4);
  expect(idsOf(cards)).toEqual([1, 3, 4, 5]);
  expect(cards.map(({ autoSelected }) => autoSelected)).toEqual([undefined, undefined, undefined, true]);
  expect(idsOf(await selection.getCardsToLearn(0, 2))).toEqual([1, 3]);
});

it('goes on after the cards delivered, whatever became of them', async () => {
  await openTestCourse({ cards: Array(12).fill({}) });
  await addProgress([1, 2, 3, 4], { tState: -11 });
  const first = idsOf(await selection.getCardsToLearn(0, 5));
  expect(first).toEqual([1, 2, 3, 4, 5]);
  // Cards 1 and 2 leave the stack and 5 joins it. Batches go by delivered ids, not by an offset,
  // so nothing shifts or repeats: 12 is the one undelivered card of the stack, then new ones
  // follow from 6.
  await DBSQL.run('UPDATE card_stat SET tState = -50 WHERE card_id IN (1, 2)');
  await addProgress([5, 12], { tState: -11, firstViewTime: 9 });
  const second = idsOf(await selection.getCardsToLearn(0, 5, first));
  expect(second).toEqual([12, 6, 7, 8, 9]);
  expect(idsOf(await selection.getCardsToLearn(0, 5, [...first, ...second]))).toEqual([10, 11]);
});

// A bonus tag bars a card only when it stands alone, so card 6 with 'mem,food' passes. Card 7 has
// no level and passes too, while card 8 at level 0 is below the 1 asked for.
it('offers as new neither pages nor bonus cards nor what is below the level', async () => {
  const cards = [
    { typeCard: 'PAGE' },
    { typeCard: 'PAGE_GEN' },
    { typeCard: 'PAGE_FULL' },
    { tags: 'mem' },
    { tags: 'mature' },
    { tags: 'mem,food' },
  ];
  await openTestCourse({ cards: [...cards, ...cardsOfLevels(null, 0)] });
  expect(idsOf(await selection.getCardsToLearn(1))).toEqual([3, 6, 7]);
});

// In vorl, card 1 is left out and card 3 comes before card 2 of the same level. Card 4 has no
// level, so even a start from level 2 keeps it.
it.each([
  [null, 0, [1, 2, 3, 4]],
  ['vorl', 0, [3, 2, 4]],
  ['vorl', 2, [4]],
])('begins in the variant %s from level %i with its own cards', async (TYPE_VERSION, level, ids) => {
  await openTestCourse({ cards: cardsOfLevels(0, 1, 1, null), localized: { TYPE_VERSION } });
  expect(idsOf(await selection.getCardsToLearn(level))).toEqual(ids);
});

it.each([
  // objective → card and level, in the order of learning
  ['', ['1 at 2', '2 at 4', '3 at 4', '4 at 6', '5 at null']],
  ['exam', ['1 at 2', '2 at 4', '4 at 6', '3 at 9', '5 at null']],
  ['speak', ['4 at 1', '3 at 2', '2 at 3', '1 at 4', '5 at null']],
])('orders new cards for the objective "%s"', async (objective, order) => {
  // At learner level 3, "exam" moves card 3 from 4 to 9, behind card 4 at 6, while card 1 at level
  // 2 has the same travel tag and stays. "speak" orders by lvlSpeak instead.
  learner(3, objective);
  const travel = { tags: 'food,lvl_travel' };
  await openTestCourse({
    cards: [
      { ...travel, level: 2, lvlSpeak: 4 },
      { level: 4, lvlSpeak: 3 },
      { ...travel, level: 4, lvlSpeak: 2 },
      { level: 6, lvlSpeak: 1 },
      { ...travel, level: null },
    ],
  });
  const cards = await selection.getCardsToLearn(0);
  expect(cards.map(({ id, corrected_level }) => `${id} at ${corrected_level}`)).toEqual(order);
});

// Card 2 is in the stack, which leaves 1, 3 and 4 new at level 1. Two wanted fit in there, and the
// chance decides between 1, 3 and 3, 4. Four wanted need level 2 as well.
it.each([
  // wanted, chance, drawn among the levels that hold enough
  [2, 0, [1, 3]],
  [2, 0.99, [3, 4]],
  [4, 0.99, [5, 6, 7, 8]],
  [20, 0.5, [1, 3, 4, 5, 6, 7, 8, 9]],
])('draws %i new cards of a monolingual course from its lowest levels', async (wanted, chance, ids) => {
  vi.spyOn(random, 'next').mockReturnValue(chance);
  await openTestCourse({ cards: cardsOfLevels(1, 1, 1, 1, 2, 2, 2, 2, 3), localized: { TRANSLATION_AVAILABLE: [] } });
  await addProgress([2], { tState: -11 });
  // One more than wanted, since card 2 from the stack takes the first place.
  expect(idsOf(await selection.getCardsToLearn(0, wanted + 1))).toEqual([2, ...ids]);
});

// Card 5 has progress by now and drops out, so 1 and 2 fill the list up to four.
it('resumes a list of new cards with those that are still new', async () => {
  await openTestCourse({ cards: Array(8).fill({}) });
  await addProgress([5], { tState: -11 });
  expect(idsOf(await selection.getCardsToLearnWithIncludeList(0, 4, [3, 5, 6]))).toEqual([3, 6, 1, 2]);
});

// The given cards lead although the others are due sooner. Three others make exactly five, and the
// list stands. Two make only four, so they are dropped and the new cards 1, 3 and 7 follow
// instead.
it.each([
  // other cards under review, answer for a list of 5
  [
    [5, 6, 7],
    [4, 2, 5, 6, 7],
  ],
  [
    [5, 6],
    [4, 2, 1, 3, 7],
  ],
])('resumes a list of learned cards with the others %j', async (others, ids) => {
  await openTestCourse({ cards: Array(9).fill({}) });
  await addProgress([4], { due: 50 });
  await addProgress([2], { due: 60 });
  for (const id of others) await addProgress([id], { due: id });
  expect(idsOf(await selection.getCardsAlreadyLearnedWithInclusionList(0, 5, [2, 4, 8]))).toEqual(ids);
});

it('resumes a list of favourites, the given ones first', async () => {
  await openTestCourse({ cards: Array(5).fill({}) });
  await addProgress([1, 3, 5], { favourite: 1 });
  await addProgress([2], { favourite: 0 });
  expect(idsOf(await selection.getCardsFavouriteWithIncludeList(2, [2, 5]))).toEqual([5, 1]);
});

// SQLite sorts null first, so 7, 8 and 9 lead, and the count does not limit them. Level 1 has 2,
// 3, 4 and 6 and keeps the first two. Card 10 lacks the tag.
it('tests each level with its first cards', async () => {
  const levels = [2, 1, 1, 1, 2, 1, null, null, null];
  await openTestCourse({ cards: [...levels.map((level) => ({ level, tags: 'a,test_level' })), { level: 1 }] });
  expect(idsOf(await selection.getCardsForLevelTest(2))).toEqual([7, 8, 9, 2, 3, 1, 5]);
});

// Card 4 is in the stack but in category 7, and card 6 has progress outside the stack.
it('learns a category from the stack first', async () => {
  const cards = [{}, {}, { tags: 'mem' }, { category: '7' }, { typeCard: 'PAGE' }, {}];
  await openTestCourse({ cards });
  await addProgress([2, 4], { tState: -11 });
  await addProgress([6]);
  expect(idsOf(await selection.getCardsToLearnFromCat('100'))).toEqual([2, 1]);
});

// Row 2 comes before row 10, which sorting as text would reverse. Card 4 is left out because its
// whole field equals neither tag.
it('gives the cards of a page with their progress, in the order of the page', async () => {
  const tagged = { tags: 'food' };
  await openTestCourse({ cards: [{ ...tagged, row: '2' }, { ...tagged, row: '10' }, { row: '1' }, { tags: 'food,drink' }, tagged] });
  await addProgress([1], { eFactor: 1.7, favourite: 1, tState: 0 });
  const cards = await selection.getCardsToLearnFromPage([], ['food', 'drink']);
  expect(idsOf(cards)).toEqual([1, 2, 5]);
  expect(cards[0]).toMatchObject({ factor: 1.7, favourite: 1, autoSelected: true });
  // With ids the tags do not count, so card 3 comes too, and its row puts it first.
  expect(idsOf(await selection.getCardsToLearnFromPage([2, 1, 3], ['food']))).toEqual([3, 1, 2]);
});

// States 0 and -11 keep cards 1 and 5 on the page, as having no progress keeps card 6.
it('keeps on a page what was not answered well', async () => {
  await openTestCourse({ cards: Array(7).fill({}) });
  for (const [i, tState] of [0, 1, 2, -50, -11].entries()) await addProgress([i + 1], { tState });
  expect(await selection.getCardsToExcludeFromPageLearning([1, 2, 3, 4, 5, 6])).toEqual([2, 3, 4]);
});

it('takes more ids than a statement takes values, and nothing but ids', async () => {
  const database = await openTestCourse({ cards: Array(1200).fill({}) });
  const ids = Array.from({ length: 1200 }, (_, i) => i + 1);
  await addProgress([1200], { favourite: 1 });
  const run = vi.spyOn(database, 'run');
  expect(await selection.getCardsToLearnFromPage(ids, [])).toHaveLength(1200);
  expect(await selection.getCardsToExcludeFromPageLearning(ids)).toEqual([1200]);
  // Without a maximum the length of the list counts. Card 1200 has progress, and no other new card
  // is left to replace it.
  expect(await selection.getCardsToLearnWithIncludeList(0, undefined, ids)).toHaveLength(1199);
  expect(idsOf(await selection.getCardsAlreadyLearnedWithInclusionList(0, 1, ids))).toEqual([1200]);
  expect(idsOf(await selection.getCardsFavouriteWithIncludeList(undefined, ids))).toEqual([1200]);
  // The page's engine would take them all; that of an old phone does not.
  expect(Math.max(...run.mock.calls.map(([, params = []]) => params.length))).toBeLessThan(1000);
  // The cast gets a string past the type. It must match no card rather than become part of the
  // condition.
  expect(await selection.getCardsToLearnFromPage(['0) OR (1' as never], [])).toEqual([]);
});
