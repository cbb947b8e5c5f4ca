import { expect, it } from 'vitest';
import { StudyList } from './StudyList';

it.each([
  // cards, then "+" for each one known and "-" for each one failed → the order in which they are asked
  ['ABC', '+--++', 'ABCBC'],
  ['ABC', '--++++', 'ABCBA'],
  ['AB', '-+-+', 'ABAA'],
  ['A', '--+', 'AAA'],
  ['ABCD', '----++++', 'ABCDCBAD'],
  ['', '', ''],
])('asks %s, answered %s, in the order %s', (cards, answers, order) => {
  const list = new StudyList([...cards]);
  let asked = '';
  for (const answer of answers) {
    const { currentCard, nextCard } = list;
    if (!currentCard) break;
    asked += currentCard;
    list.answer(answer === '+');
    // The next card is laid out before the answer is known.
    if (list.currentCard) expect(list.currentCard).toBe(nextCard);
  }
  expect(asked).toBe(order);
  expect(list.cards).toEqual([]);
});

it('lets a card go that was failed before', () => {
  const list = new StudyList([...'ABC']);
  list.answer(false);
  list.remove('A');
  list.remove('B');
  expect([list.currentCard, list.nextCard, list.cards]).toEqual(['C', 'C', ['C']]);
});
