import { expect, it } from 'vitest';
import { readCsv } from './readCsv';

const read = async (text: string, type = 'text/csv') =>
  (await readCsv(new File([text], 'cards', { type })))?.map(({ original, translation }) => `${original}|${translation}`) ?? 'refused';

it.each([
  ['a;b\n', ['a|b']],
  ['\ufeffniño, child\r\nc,d', ['niño| child', 'c|d']],
  ['a;b\rc;d', ['a|b', 'c|d']],
  // Both signs in the first line
  ['uno;one, a\ndos;two', ['uno|one, a', 'dos|two']],
  ['a; b,c\nd,e', ['a; b|c', 'd|e']],
  ['a, b, c;d, e\nf, g;h', ['a, b, c|d, e', 'f, g|h']],
  ['a;b,c\nd;e;f,g;h', ['a;b|c', 'd;e;f|g;h']],
  ['a,b;c\n', ['a,b|c']],
  // Quotes
  ['"a";"b"\n"c;d";e\nf;"g;h"x\n"i;j";"k;l"', ['a|b', 'c;d|e', 'f|g;h', 'i;j|k;l']],
  ['a;b\nc;d;e\n"f;g;h\n\ni;j', ['a|b', 'i|j']],
  ['', []],
  ['a;b', 'refused'],
  ['words\na;b', 'refused'],
])('reads %j', async (text, cards) => {
  expect(await read(text)).toEqual(cards);
});

it('refuses a picture, and a large file unless it says that it is CSV', async () => {
  const large = 'a;b\n'.repeat(50_001);
  expect([await read('a;b\n', 'image/png'), await read(large, 'text/plain')]).toEqual(['refused', 'refused']);
  expect(await read(large)).toHaveLength(50_001);
});
