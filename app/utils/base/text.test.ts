import { expect, it } from 'vitest';
import { Util } from './Util';

const codes = { removeBrackets: true, leaveLanguageCodes: true };

it.each([
  ['<b>le</b> chat (m) (US) (plural form)', codes, '<b>le</b> chat  (US)'],
  ['<b>le</b> chat (m) (US) (plural form)', { ...codes, isWritingMode: true }, 'le chat  (US)'],
  ['<b>le</b> chat (m) (US)', { removeBrackets: true }, '<b>le</b> chat'],
  ['<b>a/b</b>', { removeSlashes: true }, '<b>ab</b>'],
  ['x -&gt; y', {}, 'x   y'],
  ['Q&A; R&D', {}, 'Q&A; R&D'],
  [' <i\nclass="x">a</i>&nbsp;b &#233;', {}, 'a b &#233;'],
  ['yo soy<br />tú eres <br />él es', {}, 'yo soy tú eres él es'],
  [null, codes, ''],
])('cleans %j with %j', (text, options, expected) => expect(Util.cleanCard(text, options)).toBe(expected));

it.each([
  ['a (b (cde) fgh) i', 3, 'a  i'],
  ['a (b (cd) fgh) i', 3, 'a (b (cd) fgh) i'],
  ['a () b', undefined, 'a  b'],
])('takes the brackets out of "%s" from %s characters on', (text, minCharacters, expected) => {
  expect(Util.removeEverythingBetweenBrackets(text, minCharacters)).toBe(expected);
});

it.each([
  [' <p><p>x</p></p> ', '<p>x</p>'],
  ['<p> hello </p>', ' hello '],
  ['a<p>b', 'a<p>b'],
])('takes one paragraph off "%s"', (text, expected) => expect(Util.customTrim(text, '<p>|</p>')).toBe(expected));

it.each([
  ['café', 'caf_', true],
  ['cafe', 'cafe', false],
])('masks %s for a search', (word, normalized_word, has_accents) => {
  expect(Util.normalizeAccentsForSearch(word)).toEqual({ normalized_word, has_accents });
});

it.each([
  ['', false],
  ['   ', true],
  [' go ', true],
  ['to be', false],
])('"%s" is a single word: %s', (word, expected) => expect(Util.isSingleWord(word)).toBe(expected));

it.each([
  ['ana.maria+es@mail.example.org', true],
  ['"ana maria"@example.org', true],
  ['ana@[127.0.0.1]', true],
  ['ana@localhost', false],
  ['ana@example.o', false],
  ['.ana@example.org', false],
  ['ana..maria@example.org', false],
  ['ana@b@example.org', false],
  ['ana@example.org\n', false],
])('%j is an address: %s', (text, expected) => expect(Util.isValidEmail(text)).toBe(expected));

it.each([
  ['https://youtu.be/abcdefghijk?t=3', 'abcdefghijk'],
  ['https://www.youtube.com/watch?list=x&v=abcdefghijk&t=3', 'abcdefghijk'],
  ['https://www.youtube.com/embed/abcdefghijk#x', 'abcdefghijk'],
  ['https://youtu.be/abcdefghij', null],
  ['https://youtu.be/abcdefghijkl', null],
  ['https://example.org/', null],
])('%s leads to the video %s', (url, id) => expect(Util.getYoutubeVideoId(url)).toBe(id));

it('trims in any letter case on request, and knows no other flags', () => {
  expect(Util.customTrim('<P>x</P>', '<p>|</p>', 'gi')).toBe('x');
  expect(() => Util.customTrim('x', 'x', 'gmy')).toThrow("Invalid flags supplied 'my'");
});

it('replaces plain text by plain text', () => {
  expect([Util.replaceAllOccurrences('a.b.', '.', '$&'), Util.replaceHtmlOrContent('a.b.', '.', '$&')]).toEqual(['a$&b$&', 'a$&b.']);
});
