/*
 * Runs `lookUps` against a test course for each row of a table and compares the addresses it
 * offers, in their order.
 */
import { afterEach, expect, it } from 'vitest';
import { settings } from '../../platform/settings';
import { openTestCourse } from '../../utils/database/testCourse';
import { lookUps } from './lookUps';

// `settings` is shared by all rows, so a dictionary host left in it would add a service to the
// next one.
afterEach(() => {
  settings.dictionaryHost = '';
});

const WORDREFERENCE_AVAILABILITY = ['en'];

it.each([
  // course, dictionary → the end of each address
  [{ LANGUAGE_ORIGINAL: 'jp', WORDREFERENCE_AVAILABILITY }, '', ['enja/a', 'wiki/a', '?langpair=en%7Cja&text=a']],
  [{ LANGUAGE_ORIGINAL: 'cn', WORDREFERENCE_AVAILABILITY }, '', ['wiki/a', '?langpair=en%7Czh&text=a']],
  [{ LANGUAGE_ORIGINAL: 'cn' }, 'https://words.example/', ['chinese-english/a', 'wiki/a', '?langpair=en%7Czh&text=a']],
  [{ LANGUAGE_ORIGINAL: 'en', TRANSLATION_AVAILABLE: [] }, '', ['wiki/a', 'definition/a', '?langpair=auto%7Cen&text=a']],
])('the course %j with the dictionary "%s" offers %j', async (localized, dictionaryHost, ends) => {
  await openTestCourse({ localized });
  settings.dictionaryHost = dictionaryHost;
  expect(lookUps('a').map(({ address }) => address.replace(/https:\/\/[^/]+\//, ''))).toEqual(ends);
});
