/*
 * Checks that a new string table replaces the old one inside the same object, and that
 * placeholders are filled in a single pass.
 */
import { expect, it } from 'vitest';
import { fillText, replaceStrings, STR } from './STR';

it('a new table leaves nothing of the old one', () => {
  // Taken before both calls, so the check fails if `replaceStrings` ever puts a new object in
  // place.
  const held = STR;
  replaceStrings({ Save: 'Save', Close: 'Close' });
  replaceStrings({ Save: 'Enregistrer' });
  expect(held).toEqual({ Save: 'Enregistrer' });
});

it.each([
  ['{nb} of {max}, {nb}', { nb: 0, max: 5 }, '0 of 5, 0'],
  ['at least {{0}} characters', { 0: 9 }, 'at least 9 characters'],
  // What a learner typed is no pattern and no placeholder.
  ['Hello {name}', { name: '$& {other}', other: 'x' }, 'Hello $& {other}'],
  ['{unknown}', {}, '{unknown}'],
])('fills %j with %j', (text, values, filled) => {
  expect(fillText(text, values as Record<string, string | number>)).toBe(filled);
});
