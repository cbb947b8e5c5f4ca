import { beforeEach, expect, it } from 'vitest';
import { Card } from '../../models/Card';
import { cardClass, type StoredCard } from '../../utils/database/cardClass';
import { openTestCourse } from '../../utils/database/testCourse';
import { replaceStrings } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import type { FaceSide, StudyMode } from './Face';
import { prepareFace } from './prepareFace';

const texts = { original: 'gato', translation: 'cat', moreTxt: '<p>Un gato.</p>', moreTxtTr: 'A cat.', phon: 'ˈɡato' };
const cardOf = (content: Partial<StoredCard>) => new Card({ ...cardClass, ...texts, id: 1, level: 1, ...content });

/** The way in which the learner reads it, from the top. */
const read = ({ texts }: FaceSide) => texts.map(({ text }) => text).join(' | ');

const setReverse = (isReverse: boolean) => {
  CachedVariable.clearCacheAndSetForName('reverseLearningEnabled', isReverse);
  CachedVariable.clearCacheAndSetForName('changeDirectionFromLevel', 0);
};
beforeEach(async () => {
  await openTestCourse();
  replaceStrings({
    Pronounce: 'Pronounce',
    colon: ':',
    recognitionCardMsg: '{ORIG} > {TRANS}',
    LngName_es: 'spanish',
    LngName_en: 'english',
  });
  setReverse(false);
});

const plainBack = 'cat | gato | ˈɡato | Un gato. | A cat.';
const reversedBack = 'gato | cat | ˈɡato | A cat. | Un gato.';
const recognisedBack = 'gato | Un gato. | ˈɡato | cat | A cat.';

it.each<[string | null, StudyMode, boolean, string, string, boolean]>([
  // type, step, asked in the learned language → front, back, heard before it is turned
  [null, 'learnTO', false, 'cat | A cat.', plainBack, false],
  [null, 'writing', true, 'cat | A cat.', plainBack, false],
  [null, 'review', true, 'gato | Un gato.', reversedBack, true],
  [null, 'recordCompare', false, '', plainBack, true],
  ['CONJ', 'review', true, 'cat', 'cat | gato | Un gato. | A cat.', false],
  ['GENERATED_RECAP', 'evaluation', true, 'gato', 'gato | cat | A cat. | Un gato.', true],
  ['PRONGUIDE', 'learnTO', false, 'Pronounce: | gato', 'cat | gato | A cat. | Un gato.', false],
  ['PRONPAIR', 'review', false, 'Un gato.', 'cat | gato | A cat.', true],
  ['PRONINTON', 'evaluation', false, 'gato | Un gato.', 'cat | gato | A cat.', true],
  ['PRONWORDCON', 'recordCompare', false, '', 'gato | cat | A cat.', true],
  ['ORIG-TRANS', 'learnTO', false, 'gato | Un gato. | Spanish > English', recognisedBack, true],
  ['ORIG-TRANS', 'review', true, 'gato | Un gato. | Spanish > English', recognisedBack, true],
  ['NOTXTFRONT', 'writing', false, 'cat', recognisedBack, false],
  ['NOTXTFRONT', 'recordCompare', false, '', 'gato | cat | A cat. | Un gato.', true],
  ['pronguide', 'learnTO', false, 'cat | A cat.', plainBack, false],
])('type %s in %s, reversed: %s', (typeCard, mode, isReverse, front, back, isHeardFirst) => {
  setReverse(isReverse);
  const face = prepareFace(cardOf({ typeCard }), mode);
  expect([read(face.front), read(face.back), face.isHeardFirst]).toEqual([front, back, isHeardFirst]);
});

it.each([
  // type, asked in the learned language → a picture may stand in front, behind
  [null, false, true, true],
  [null, true, false, true],
  ['ORIG-TRANS', false, true, true],
  ['PRONPAIR', false, false, true],
  ['PRONGUIDE', false, false, true],
  ['PRONSPELL', false, false, false],
  ['PRONINTON', false, false, false],
])('keeps the picture from giving the answer away: type %s, reversed: %s', (typeCard, isReverse, ...expected) => {
  setReverse(isReverse);
  const { front, back } = prepareFace(cardOf({ typeCard }), 'review');
  expect([front.canShowImage, back.canShowImage]).toEqual(expected);
});

it('asks by the definition where a word of a monolingual course is written', async () => {
  await openTestCourse({ localized: { TRANSLATION_AVAILABLE: undefined } });
  const card = cardOf({ typeCard: 'MONO', translation: 'animal que maúlla', phon: null });
  expect(read(prepareFace(card, 'writing').front)).toBe('animal que maúlla');
  expect(read(prepareFace(card, 'learnTO').back)).toBe('gato | animal que maúlla | Un gato.');
});

it('leaves the example off the front when the learner does not want it there', () => {
  CachedVariable.clearCacheAndSetForName('isExampleOnFrontEnabled', false);
  expect(read(prepareFace(cardOf({}), 'learnTO').front)).toBe('cat');
  CachedVariable.clearCacheAndSetForName('isExampleOnFrontEnabled', true);
});

it.each([
  ['a'.repeat(50), null, false],
  ['a'.repeat(51), null, true],
  [`<b>${'a'.repeat(48)}</b>&amp;&#233;`, null, false],
  ['a'.repeat(51), 'PRONSPELL', false],
])('decides by what can be seen whether %s is long', (original, typeCard, isLong) =>
  expect(prepareFace(cardOf({ original, typeCard }), 'learnTO').back.isLong).toBe(isLong),
);

it('shows how to read another script, unless the learner can', async () => {
  await openTestCourse({ localized: { LANGUAGE_ORIGINAL: 'ru' } });
  const transcript = () => prepareFace(cardOf({ trans_original: 'kot' }), 'learnTO').back.texts[1]!.transcript;
  expect(transcript()).toBe('kot');
  CachedVariable.clearCacheAndSetForName('transcriptionEnabled', false);
  expect(transcript()).toBe('');
  CachedVariable.clearCacheAndSetForName('transcriptionEnabled', true);
  expect(prepareFace(cardOf({ trans_original: 'kot', typeCard: 'ORIG-TRANS' }), 'learnTO').back.texts[0]!.transcript).toBe('');
});

it.each<[string | null, StudyMode, string, string?]>([
  // type, step, linked card → the page that the back leads to
  ['PRONPAIR', 'review', '140100', '140100'],
  ['PRONSTRESS', 'review', '1'],
  ['PRONSPELL', 'recordCompare', '140100', '140100'],
  ['PRONSPELL', 'review', '140100'],
  ['PRONINTON', 'recordCompare', '140100'],
  [null, 'review', '140100'],
])('links a card of the type %s in %s to %s only where that is a page to read', (typeCard, mode, linked_card, page) => {
  expect(prepareFace(cardOf({ typeCard, linked_card }), mode).linkedPage).toBe(page);
});
