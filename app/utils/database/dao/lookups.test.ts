/*
 * Checks the lookups by id, tag, picture and page sequence, mostly by the ids they return and
 * their order. Each test opens its own course, in which cards are numbered from 1.
 */
import { expect, it } from 'vitest';
import { openTestCourse } from '../testCourse';
import * as lookups from './lookups';

const idsOf = (cards: { id: number }[]) => cards.map(({ id }) => id);

it('answers a card under the id that was asked for', async () => {
  await openTestCourse({ cards: [{}] });
  // The text "1" finds the card and comes back as its id, not as the number 1.
  expect((await lookups.getCardFromId('1'))?.id).toBe('1');
  expect(await lookups.getCardFromId(2)).toBeNull();
});

it('lists the cards of a tag in the order of the course', async () => {
  // Without a position: first when it is missing, last when the content says "null".
  const rows = ['null', '10', '9', null, '9'];
  // Levels fall from 9 to 5, so the two cards in row 9 come out against their ids: card 5 with
  // level 5 before card 3 with level 7. Row 9 before row 10 shows that positions compare as
  // numbers.
  await openTestCourse({ cards: [...rows.map((row, i) => ({ row, tags: 'a,food', level: `${9 - i}` })), { tags: 'drink' }] });
  expect(idsOf(await lookups.getCardsWithTag('food'))).toEqual([4, 5, 3, 2, 1]);
});

it('lists the cards that have a picture, lowest level first', async () => {
  await openTestCourse({ cards: [{ image: 'a.svg', level: '2' }, {}, { image: 'b.svg' }] });
  expect(idsOf(await lookups.getCardsWithImages())).toEqual([3, 1]);
});

it('continues a sequence of pages under the conditions that hold', async () => {
  const wizard = { typeCard: 'PAGE', genre: 'START_WIZARD' };
  const tags = [null, 'only-if:online', 'x', 'only-if:active-account', 'x,only-if:choose-language', null];
  // The last card has the right type and a fitting level but not the genre, so no sequence may
  // contain it.
  await openTestCourse({
    cards: [...tags.map((tag, i) => ({ ...wizard, tags: tag, level: `${i + 1}` })), { typeCard: 'PAGE', level: '3' }],
  });
  const after = (level: number | string, limit: number, conditions?: string[]) =>
    lookups.getFirstCardByTypeAndGenreAfterLevel('PAGE', 'START_WIZARD', level, limit, conditions).then(idsOf);
  // Level 1 itself is left out, and without conditions so is each card tagged only-if.
  expect(await after('1', 9)).toEqual([3, 6]);
  // Card 6 would fit as well, but the limit of 4 ends the list at card 5.
  expect(await after(0, 4, ['online', 'choose-language'])).toEqual([1, 2, 3, 5]);
  const between = await lookups.getFirstCardByTypeAndGenreBetweenLevel('PAGE', 'START_WIZARD', 1, 3, 2, ['online']);
  expect(idsOf(between)).toEqual([2]);
});
