import { expect, it } from 'vitest';
import { openTestCourse } from '../utils/database/testCourse';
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

it('finds 40 cards at most', async () => {
  await openTestCourse({ cards: Array(41).fill({}) });
  expect(await searchCards('es')).toHaveLength(40);
});
