import { expect, it } from 'vitest';
import { Card } from '../../../models/Card';
import type { StoredCard } from '../../../utils/database/cardClass';
import { LevelTest } from './LevelTest';

/** So many cards for each level, from level 0 on. */
const testWith = (counts: number[]) =>
  new LevelTest(counts.flatMap((count, level) => Array.from({ length: count }, () => new Card({ level: `${level}` } as StoredCard))));

it.each([
  // cards by level, answers → levels asked, level found
  [[0, 3, 3, 3, 3, 3, 3, 3, 3, 3], '+++++++++', '555777888', 9],
  [[0, 3, 3, 3, 3, 3, 3, 3, 3, 3], '------', '555222', 1],
  [[3, 3, 3], '+-+', '111', 0],
  [[0, 3, 3], '---', '111', 0],
  [[3, 2, 3], '++', '11', 2],
  [[3, 3, 1, 3, 3], '+++', '333', 4],
])('with the cards %j, the answers %s ask the levels %s and give %i', (counts, answers, levels, found) => {
  const test = testWith(counts);
  const asked = [...answers].map((answer) => {
    const card = test.currentCard!;
    test.answer(answer === '+');
    return card;
  });
  expect(asked.map(({ attributes }) => attributes.level).join('')).toBe(levels);
  expect(new Set(asked).size).toBe(asked.length);
  expect([test.currentCard, test.level, test.percent]).toEqual([undefined, found, 100]);
});

it.each([[[]], [[0, 3]], [[1, 1, 1]]])('has nothing to ask with the cards %j', (counts) => {
  expect(testWith(counts).currentCard).toBeUndefined();
});

it('begins with a bar that shows, and has every second card written', () => {
  const test = testWith([3, 3, 3]);
  expect(test.percent).toBe(5);
  const written = [1, 2, 3].map(() => {
    const isWritten = test.isWritten(test.currentCard!);
    test.answer(true);
    return isWritten;
  });
  expect(written).toEqual([false, true, false]);
});
