import { expect, it } from 'vitest';
import { isOutdated } from './loadedContent';

it.each([
  // loaded version and digest, offered version and digest → whether the content has to be loaded anew
  ['11.17', 'a', '11.17', 'a', false],
  ['11.17', null, '11.17', 'a', false],
  ['11.17', 'a', '11.17', null, false],
  ['11.17', 'a', '11.17', 'b', true],
  ['11.16', 'a', '11.17', 'a', true],
  [null, null, '11.17', null, true],
])('%s/%s against %s/%s → %s', (version, digest, offeredVersion, offeredDigest, expected) => {
  expect(isOutdated({ version, digest, language: null }, { version: offeredVersion, digest: offeredDigest, language: 'en' })).toBe(
    expected,
  );
});
