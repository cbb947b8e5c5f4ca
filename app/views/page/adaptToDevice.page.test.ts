/*
 * Checks how adaptToDevice changes links and pictures, on markup parsed into a separate document.
 * The device's answers are replaced by spies, which are restored after each test so that none
 * leaks into the next.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Device } from '../../utils/device/Device';
import { MediaQuery } from '../../utils/device/MediaQuery';
import { adaptToDevice } from './adaptToDevice';

afterEach(() => vi.restoreAllMocks());

/** In a document of its own, which loads no picture. */
function adapt(html: string): HTMLElement {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  adaptToDevice(body);
  return body;
}

it.each([
  // address, target, on a tablet → address, target
  ['https://a.example/', '', false, 'https://a.example/', '_blank'],
  ['http://a.example/', '_system', false, 'http://a.example/', '_system'],
  ['#index', '', false, '#index', ''],
  ['https://youtu.be/abcdefghijk', '', false, 'https://www.youtube.com/watch?v=abcdefghijk', ''],
  ['https://youtu.be/short', '', false, 'https://youtu.be/short', ''],
  ['https://youtube.com/embed/abcdefghijk', '', true, 'https://youtube.com/embed/abcdefghijk', '_system'],
])('adapts a link to %s with the target "%s"', (href, target, isTablet, ...expected) => {
  vi.spyOn(MediaQuery, 'isTablet', 'get').mockReturnValue(isTablet);
  const link = adapt(`<a href="${href}" target="${target}"></a>`).querySelector('a')!;
  // The attribute is read for the address, as the href property would resolve #index to a full
  // address.
  expect([link.getAttribute('href'), link.target]).toEqual(expected);
});

it.each([
  [true, [false, false]],
  [false, [true, false]],
])('online: %s, hides these pictures: %j', (isOnline, hidden) => {
  vi.spyOn(Device, 'isOnline').mockReturnValue(isOnline);
  const pictures = adapt('<img src="http://a.example/a.png"><img src="https://a.example/a.png">').querySelectorAll('img');
  expect(Array.from(pictures, (picture) => picture.hidden)).toEqual(hidden);
});
