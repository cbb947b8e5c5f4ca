import { expect, it, vi } from 'vitest';
import { random } from '../../platform/random';
import { Util } from './Util';

it.each(['été 🎈', 'a\r\nb'])('%j encodes like its UTF-8 bytes', (text) => {
  expect(Util.encodeBase64(text)).toBe(Buffer.from(text.replace('\r\n', '\n')).toString('base64'));
});

it('draws an identifier from all letters and digits', () => {
  const draws = [0, 0.5, 0.9999];
  vi.spyOn(random, 'next').mockImplementation(() => draws.shift()!);
  expect(Util.getUuid(3)).toBe('Af9');
});
