/*
 * Checks paging to the neighbours of a card, and the way from a page to its generated category.
 */
import { expect, it } from 'vitest';
import { openTestCourse } from '../testCourse';
import { getCategoryIdFromGenPage, getNextCard, getPreviousCard } from './pages';
import { addProgress } from './testProgress';

it('pages through cards without tags, with their progress', async () => {
  // As text, "10" would sort before "9". The expected neighbours hold only when ids compare as
  // numbers.
  await openTestCourse({ cards: [{ id: '9' }, { id: '10' }, { id: '20' }, { id: '30', tags: 'mem' }, { id: '40' }] });
  await addProgress([20], { eFactor: 1.9 });
  expect(await getNextCard('10')).toMatchObject({ id: 20, factor: 1.9 });
  expect((await getPreviousCard('10'))?.id).toBe(9);
  // Card 30 has a tag, so it blocks the way from both 20 and 40 instead of being skipped. Beyond
  // 40 and 9 there is no card at all.
  const ends = [getNextCard(20), getNextCard(40), getPreviousCard(40), getPreviousCard(9)];
  expect(await Promise.all(ends)).toEqual([null, null, null, null]);
});

it('finds the category of the cards that a page generated', async () => {
  await openTestCourse({ categories: [{ type: 'gen_12' }] });
  expect(await getCategoryIdFromGenPage(12)).toBe('100');
  // The type is compared as a whole: gen_1 does not find gen_12.
  expect(await getCategoryIdFromGenPage(1)).toBeNull();
});
