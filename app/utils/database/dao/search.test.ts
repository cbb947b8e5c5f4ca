/*
 * Checks what the search finds, in what order, and which cards it leaves out, by comparing the
 * texts of the cards found. The courses cover accents, percent-encoded texts, translations, bonus
 * cards and Cyrillic, where SQLite's LIKE does not match capitals with small letters.
 */
import { expect, it } from 'vitest';
import { openTestCourse } from '../testCourse';
import { getCardsLike } from './search';
import { addProgress } from './testProgress';

const search = async (text: string, limit = 300) => (await getCardsLike(text, limit)).map(({ original }) => original);

it.each([
  ['CASA', ['la casa', 'Casa']],
  // An accented letter is searched as "_".
  ['caf_', ['el café']],
  ['house', ['la casa']],
  // SQLite has capitals for ASCII letters only.
  ['café', []],
  ['ÑU', ['EL ÑU']],
  // Stored percent-encoded
  ['té ver', ['TÉ VERDE']],
])('finds for "%s" %j', async (text, found) => {
  const cards = ['Casa', 'el café', 'EL ÑU', 'T%C3%89%20VERDE'].map((es) => ({ es, level: '2' }));
  // The last card alone has a translation with "house" in it. It is also the only one not put at
  // level 2, and it comes before "Casa".
  await openTestCourse({ cards: [...cards, { es: 'la casa', en: 'house' }] });
  expect(await search(text)).toEqual(found);
});

it('leaves out pages and locked bonus cards', async () => {
  // Both of the first two cards have the tag mem alone; progress makes the difference. The page
  // matches through its translation and must still not appear.
  const cards = [{ tags: 'mem' }, { tags: 'mem' }, { tags: 'mem,food' }, { typeCard: 'PAGE_FULL', en: 'es' }];
  await openTestCourse({ cards });
  await addProgress([2]);
  expect(await search('es')).toEqual(['es 2', 'es 3']);
});

/**
 * Four spellings of one greeting: each word capitalised, all small, all capitals, and only the
 * first word capitalised.
 */
const russian = ['Доброе Утро', 'доброе утро', 'ДОБРОЕ УТРО', 'Доброе утро, мир'];
/**
 * Makes Russian the language being learned, so the text of a card is read from ru.
 */
const openRussianCourse = (texts: string[]) =>
  openTestCourse({ cards: texts.map((ru) => ({ ru })), localized: { LANGUAGE_ORIGINAL: 'ru' } });

it.each([
  ['доброе утро', ['Доброе Утро', 'доброе утро', 'Доброе утро, мир', 'ДОБРОЕ УТРО']],
  ['доброе  утро ', ['Доброе Утро', 'доброе утро', 'Доброе утро, мир']],
  ['EN 2', ['доброе утро']],
])('finds Russian words small and capitalised, each card once: "%s"', async (text, found) => {
  await openRussianCourse(russian);
  // The text in capitals is found only for the exact input; with extra spaces it is missing. "EN
  // 2" matches a translation, whatever its case.
  expect(await search(text)).toEqual(found);
});

it('searches a long Russian sentence', async () => {
  // Capitals stand at the start and again in the middle. With 19 words, one pattern for each mix
  // of small and capitalised words would come to 2^19 = 524,288.
  const sentence = 'Мой дядя самых честных правил, когда не в шутку занемог, он уважать себя заставил И Лучше Выдумать не мог';
  await openRussianCourse([sentence]);
  expect(await search(sentence.toLowerCase())).toEqual([sentence]);
});
