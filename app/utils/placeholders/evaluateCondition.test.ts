/*
 * Checks the small language of conditions: what each evaluates to on a fixed device and course,
 * and what it refuses to read.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Localization } from '../localization/Localization';
import { readLocalized } from '../localization/LocalizedRecord';
import { evaluateCondition } from './evaluateCondition';

afterEach(() => vi.unstubAllGlobals());

// Comparison is strict, so '1' is not 1. With the brackets, `isMonoLingual` decides and the result
// is false; without them, the true left side of "||" would win. "constructor" must be as unknown
// as any other name, not found on a prototype.
it.each([
  // on an Android phone, in the course "en-vorl"
  ['isAndroid && !isWeb', true],
  ["original=='en'", true],
  [`original !== "es"`, true],
  ["original=='es' || typeVersion=='vorl' && isiOS", false],
  ["(original=='en' || typeVersion=='dravo') && isMonoLingual", false],
  ['unknown', false],
  ['!unknown', true],
  ['unknown == null', true],
  ["typeVersion == 1 || '1' == 1", false],
  ['!0 == true', true],
  ['constructor', false],
  ['', false],
  [' ', false],
])('%s is %j', (condition, expected) => {
  Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: 'en', TYPE_VERSION: 'vorl', TRANSLATION_AVAILABLE: ['fr'] });
  vi.stubGlobal('androidBridge', {});
  expect(evaluateCondition(condition)).toBe(expected);
});

// Some fail on a character that is no token, such as "." or "<"; others on a missing value, an
// open bracket or tokens left over.
it.each(['window.name', 'alert(1)', "(original=='en'", "original=='en", 'isWeb isiOS', 'original = 1', '1 < 2', '!', 'isWeb &&'])(
  'refuses %s',
  (condition) => {
    expect(() => evaluateCondition(condition)).toThrow();
  },
);
