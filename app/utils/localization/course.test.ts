/*
 * Checks what the app derives from the record of the active course: ids, exam type, offered
 * languages, dictionaries and known course ids. `open` puts a record into the state that all of
 * `Localization` reads at call time, so a test that depends on the record opens its own first. The
 * comparison of two editions works on the ids alone and needs none.
 */
import { expect, it } from 'vitest';
import { Localization } from './Localization';
import { readLocalized } from './LocalizedRecord';

const open = (record: object) => (Localization.LOCALIZED = readLocalized(record));

it.each([
  // variant, lite → id, general id, exam
  [null, false, 'en', 'en', 0],
  ['', true, 'en-lite', 'en', 0],
  ['vorl', false, 'en-vorl', 'en-vorl', 0],
  ['dravo', true, 'en-dravo-lite', 'en-dravo', 1],
  ['dravi', false, 'en-dravi', 'en-dravi', 2],
])('the course en with variant %j, lite %j is %s', (TYPE_VERSION, LITE_VERSION, id, general, exam) => {
  open({ LANGUAGE_ORIGINAL: 'en', TYPE_VERSION, LITE_VERSION });
  expect([Localization.getAppVersion(), Localization.getGeneralAppVersion(), Localization.getExamApp()]).toEqual([id, general, exam]);
  expect(Localization.isSpecificTypeVersion()).toBe(Boolean(TYPE_VERSION));
});

it('a record with missing and wrong values reads as defaults', () => {
  // Each value has the wrong type: a text for a list, a text for a boolean. The null inside the
  // list matters too, as `findHostedEdition` takes `domains` out of each entry and would throw on
  // it.
  const record = open({ TRANSLATION_AVAILABLE: 'fr', HAS_CUSTOM_PALLET: 'true', BUILD_NUMBER: 'x', FURTHER_HOSTED_APP_DOMAINS: [null] });
  expect(record).toMatchObject({ TRANSLATION_AVAILABLE: [], HAS_CUSTOM_PALLET: false, BUILD_NUMBER: '', TYPE_VERSION: null });
  expect(Localization.isMonoLingual()).toBe(true);
  expect(Localization.findHostedEdition('ann@firm.com')).toBeUndefined();
});

it('offers another list of interface languages where one is the learned one', () => {
  open({ TRANSLATION_AVAILABLE: ['fr', 'en', 'de'] });
  // `en` leaves and `fr` is appended although it is there already: duplicates are not removed.
  expect(Localization.getSupportedTranslationExtended('en', 'fr')).toEqual(['fr', 'de', 'fr']);
  // `it` is not offered, so there is no place to fill and `fr` is not added.
  expect(Localization.getSupportedTranslationExtended('it', 'fr')).toEqual(['fr', 'en', 'de']);
  expect(Localization.getSupportedTranslationExtended('en')).toEqual(['fr', 'en', 'de']);
});

it('offers no WordReference for Chinese, whatever the record lists', () => {
  open({ LANGUAGE_ORIGINAL: 'cn', WORDREFERENCE_AVAILABILITY: ['fr'] });
  expect(Localization.isWordReferenceAvailable('fr')).toBe(false);
  // The same list under another learned language shows that the refusal comes from `cn` and not
  // from the list.
  open({ LANGUAGE_ORIGINAL: 'es', WORDREFERENCE_AVAILABILITY: ['fr'] });
  expect(Localization.isWordReferenceAvailable('fr')).toBe(true);
});

it.each([
  ['es', true],
  ['en-vorl-lite', true],
  ['en-firm', true],
  ['en-other', false],
  ['es-lite-lite', false],
  ['../es', false],
  ['', false],
])('takes the course id %j from outside: %j', async (id, isKnown) => {
  // `en-firm` is known through this entry alone. Of the other ids just one `-lite` at the end is
  // dropped, so `es-lite-lite` becomes `es-lite`, which is no listed course.
  open({ FURTHER_HOSTED_APP_DOMAINS: [{ app: 'en-firm', lang: 'en', domains: ['firm.com'] }] });
  expect(Localization.isKnownCourse(id)).toBe(isKnown);
  // An unknown id is refused while the path is built, before anything is requested; the async
  // wrapper turns that error into a rejection.
  if (isKnown) expect(Localization.getLocalizedJSONPath(id)).toBe(`data/localized/localized-${id}.json`);
  else await expect(Localization.getLocalizedJSONFetchOnly(id)).rejects.toThrow('Unknown course');
});

it.each([
  ['pt-lite', 'pt', true],
  ['pt', 'pt-lite', true],
  ['en-lite', 'pt', false],
  ['pt', 'pt', false],
])('%s is another edition of %s: %j', (one, other, expected) => {
  // `pt` against itself is false because one of the two must be a lite edition.
  expect(Localization.isAnotherVersionOfSameApp(one, other)).toBe(expected);
});
