import { expect, it } from 'vitest';
import spanish from '../../course/cards.tsv?raw';
import french from '../../course/fr/cards.tsv?raw';
import { openTestCourse } from '../utils/database/testCourse';
import { Card } from './Card';
import { searchCards } from './cardSearch';

const cards = [
  'la casa de mi madre',
  'voy a casa',
  'casa grande',
  'casamiento',
  'Casa',
  '<b class="casa">el perro</b> de él',
  'p%C3%A9ndulo',
  'Él',
  "I'm a",
  'I’m b',
  'I%E2%80%99m%20c',
  'Ism',
  'niño',
].map((es) => ({ es, en: 'a b' }));

it.each([
  ['casa', ['Casa', 'casamiento', 'casa grande', 'voy a casa', 'la casa de mi madre']],
  [' CASA ', ['Casa', 'casamiento', 'casa grande', 'voy a casa', 'la casa de mi madre']],
  ['él ', ['Él', '<b class="casa">el perro</b> de él']],
  ['péndulo', ['péndulo']],
  ["i'm", ["I'm a", 'I’m b', 'I’m c']],
  ['I’m ', ["I'm a", 'I’m b', 'I’m c']],
  ['NIÑO', ['niño']],
  ['nino', []],
  ['class', []],
  ['<b>', []],
  [' ', []],
])('finds for "%s" %j', async (text, found) => {
  await openTestCourse({ cards });
  expect((await searchCards(text)).map(({ original }) => original)).toEqual(found);
});

it.each([
  ['A <LUG', 1],
  ['<b>', 0],
  ['come&go', 1],
])('finds in a text of the learner, which has a sign, "%s" %i times', async (text, length) => {
  await openTestCourse();
  await Card.create({ original: '<b>ir</b> a <lugar>', translation: 'come&go' });
  expect(await searchCards(text)).toHaveLength(length);
});

function readTable(table: string): Record<string, string>[] {
  const [head, ...rows] = table
    .trimEnd()
    .split('\n')
    .map((line) => line.split('\t'));
  return rows.map((row) => Object.fromEntries(head!.map((name, column) => [name, row[column]!] as const).filter(([, text]) => text)));
}

/** No keyboard has a key for these letters, breaks and blanks. */
const typed = (text: string) =>
  text
    .replace(/ ?<br \/>/g, ' ')
    .replace(/<[^>]*>/g, '')
    .normalize('NFKC')
    .replaceAll('œ', 'oe');

it.each([
  ['es', 'en', spanish],
  ['es', 'fr', spanish],
  ['fr', 'en', french],
])('finds every card of the course "%s" by each of its sides, explained in "%s"', async (learned, translation, table) => {
  const cards = readTable(table).filter(({ typeCard, tags }) => !typeCard?.startsWith('PAGE') && tags !== 'mem' && tags !== 'mature');
  await openTestCourse({ cards, translation, localized: { LANGUAGE_ORIGINAL: learned, TRANSLATION_AVAILABLE: [translation] } });
  const missed = [];
  for (const { id, ...card } of cards)
    for (const text of [card[learned]!, card[translation]!].map(typed))
      if (!(await searchCards(text)).some((found) => `${found.id}` === id)) missed.push(text);
  expect(cards.length).toBeGreaterThan(150);
  expect(missed).toEqual([]);
});

it('finds 40 cards at most', async () => {
  await openTestCourse({ cards: Array(41).fill({}) });
  expect(await searchCards('es')).toHaveLength(40);
});
