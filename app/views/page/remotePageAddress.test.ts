import { expect, it } from 'vitest';
import { settings } from '../../platform/settings';
import { remotePageAddress } from './remotePageAddress';

it.each([
  ['news/2026.html', 'news/2026.html'],
  ['news/../año..html', 'a%C3%B1o..html'],
])('finds "%s" in the folder of the pages', (path, expected) => {
  expect(remotePageAddress(path)).toBe(settings.dynamicPagesHost + expected);
});

it.each(['../secret', '../pages-old/a', '..\\secret', '%2e%2e/secret', '..%2Fsecret', 'a%3F%2F..%2F..%5Csecret', '.\t./secret', '100%'])(
  'has no address for %j',
  (path) => expect(remotePageAddress(path)).toBeUndefined(),
);
