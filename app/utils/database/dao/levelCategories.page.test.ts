/*
 * Checks which cards get into the sample of a level, and in what order.
 */
import { expect, it } from 'vitest';
import { openTestCourse } from '../testCourse';
import { getSampleCardsForLevel } from './levelCategories';

it('shows ten texts of a level, short ones and test cards first', async () => {
  const test = { tags: 'a,test_level' };
  const others = [{ typeCard: 'PAGE' }, { typeCard: 'NOSOUND' }, { typeCard: 'PAGE_FULL' }, { level: '2' }];
  const long = { es: 'a text of a few words' };
  await openTestCourse({
    cards: [long, ...others, {}, { tags: 'b' }, { ...test, es: '<b>sal</b>' }, test, ...Array(7).fill({})],
  });
  const sample = await getSampleCardsForLevel('1');
  // Twelve cards qualify. Cards 8 and 9 lead by their tag, the others follow by id, and the limit
  // of ten cuts off card 16 and the long text of card 1.
  expect(sample).toBe('sal, es 9, es 6, es 7, es 10, es 11, es 12, es 13, es 14, es 15');
  expect(await getSampleCardsForLevel(7)).toBe('');
});
