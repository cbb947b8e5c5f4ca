import { afterEach, expect, it } from 'vitest';
import { Localization } from '../localization/Localization';
import { readLocalized } from '../localization/LocalizedRecord';
import { CardType } from './CardType';

const courseWith = (languages: string[]) => {
  Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: 'es', TRANSLATION_AVAILABLE: languages });
};
afterEach(() => courseWith(['en']));

it.each([
  // type, steps used, steps skipped, writing step, written on the card, own template
  ['PRONPAIR', [1, 2, 4], [3], false, false, true],
  ['ORIG-TRANS', [1, 2, 4], [3], false, false, true],
  // The steps ignore the case, the tests of a card do not.
  ['pronguide', [1, 2, 4], [3], false, true, false],
  ['CONJ_LONG', [1, 2, 3, 4], [3], true, false, false],
  ['NOTXTFRONT', [1, 2, 3, 4], [], true, true, true],
  ['V', [1, 2, 3, 4], [], true, true, false],
])('knows how a card of type %s is learned', (typeCard, used, skipped, step, written, template) => {
  expect(CardType.getValidLearningStepsForCardType(typeCard)).toEqual(used);
  expect(CardType.getNonValidLearningStepsForCardType(typeCard)).toEqual(skipped);
  expect(CardType.isLearningModeAvailableForCardType('writing', typeCard)).toBe(step);
  expect(CardType.isLearningModeAvailableForCardType('review', typeCard)).toBe(true);
  expect(CardType.isWritingModeEnabledForCard({ typeCard })).toBe(written);
  expect(CardType.isCustomTemplateCardType(typeCard)).toBe(template);
});

it.each([
  // interface languages, type, translation, can be learned
  [['en'], 'MONO', '', true],
  [[], 'MONO', '', false],
  [[], 'MONO', 'a definition', true],
  [[], null, '', true],
  [['en'], 'PAGE_FULL', 'a title', false],
])(
  'decides in a course explained in %j whether a card of type %s with the translation "%s" can be learned',
  (languages, typeCard, translation, expected) => {
    courseWith(languages);
    expect(CardType.canBeAddedToLearningStack({ typeCard, translation })).toBe(expected);
  },
);

it.each([
  ['travel,mem', true],
  ['travel, mem', false],
  ['memory', false],
  [null, false],
])('takes the tags "%s" for a bonus: %s', (tags, expected) => {
  expect(CardType.isBonus({ tags })).toBe(expected);
});

it('tells the cards of the learner by their id', () => {
  expect([null, 90000000, 90000001].map((id) => CardType.isUserCreatedCard({ id }))).toEqual([false, false, true]);
});

it('hides only pages', () => {
  expect(CardType.isHiddenPage({ typeCard: 'PAGE', tags: 'a,hidden_page' })).toBe(true);
  expect(CardType.isHiddenPage({ typeCard: 'V', tags: 'a,hidden_page' })).toBe(false);
});
