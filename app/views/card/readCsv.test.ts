import { expect, it } from 'vitest';
import { readCsv } from './readCsv';

const read = async (content: BlobPart, type = 'text/csv') =>
  (await readCsv(new File([content], 'cards', { type }))).map(({ original, translation }) => `${original}|${translation}`);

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
  // Rows of a spreadsheet that are empty, and one that lacks a side
  [';\na;b\n" ";""\nc;\n;\n', ['a|b', 'c|']],
  // Not one card
  ['', []],
  ['a;b', []],
  ['words\na;b', []],
  ['a;b;c\nd;e;f\n', []],
])('reads %j', async (text, cards) => {
  expect(await read(text)).toEqual(cards);
});

const line = 'niño;child\n';
it.each([
  ['UTF-8', Buffer.from(line)],
  ['UTF-8 with its mark', Buffer.from(`\ufeff${line}`)],
  ['UTF-8 with its mark, and a broken line', Buffer.concat([Buffer.from(`\ufeff${line}`), Buffer.from('a\xf1o\n', 'latin1')])],
  ['UTF-16', Buffer.from(`\ufeff${line}`, 'utf16le')],
  ['UTF-16 in the other byte order', Buffer.from(`\ufeff${line}`, 'utf16le').swap16()],
  ['Windows-1252', Buffer.from(line, 'latin1')],
])('reads the letters of a file in %s', async (_, bytes) => expect(await read(bytes)).toEqual(['niño|child']));

it('refuses a picture, and a large file unless it says that it is CSV', async () => {
  const large = 'a;b\n'.repeat(50_001);
  expect([await read('a;b\n', 'image/png'), await read(large, 'text/plain')]).toEqual([[], []]);
  expect(await read(large)).toHaveLength(50_001);
});
