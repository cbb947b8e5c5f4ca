/*
 * Checks where a card's picture is loaded from on a phone and in a browser, and when a copy of it
 * is kept. The calls go through `ImageManager` down to the stored files; only the server's answers
 * are made up. The cache lives longer than a test, so it is emptied before each.
 */
import '../../../test/phone';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { files } from '../../platform/files/files';
import { settings } from '../../platform/settings';
import { ImageManager } from './ImageManager';

const PHOTO = 'https://pictures.example/cat.jpg';
const ON_SERVER = `${settings.imagesHost}raw/7/mobile.jpg`;
/**
 * It has to be a real picture, as the cache loads what it fetched into an image and drops it on
 * failure. It is fetched here, before a test replaces `fetch`.
 */
const picture = await (await fetch('/images/dialog-dummy.png')).blob();

const locate = (image: string, isOwn = false) =>
  ImageManager.getCachedLocationAsync({ id: 7, attributes: { image }, isCreatedByUser: () => isOwn });

function serve(body: Blob | string, status = 200) {
  const server = vi.fn(async () => new Response(body, { status }));
  vi.stubGlobal('fetch', server);
  return server;
}

beforeEach(async () => {
  window.phone.become('android');
  await ImageManager.clearCache();
});
afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

// Without a copy, android has no address for a course's photograph, while a learner's own picture
// falls back to where it came from.
it.each([
  ['android', 'internal/cat.svg', false, 'data/assets/images/cardImg/internal/cat.svg'],
  ['android', '', false, undefined],
  ['android', PHOTO, false, undefined],
  ['android', `${PHOTO}?own`, true, `${PHOTO}?own`],
  ['web', PHOTO, true, PHOTO],
  ['web', PHOTO, false, ON_SERVER],
] as const)('on %s the picture "%s" (own: %s) that cannot be kept comes from %s', async (platform, image, isOwn, address) => {
  window.phone.become(platform);
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValueOnce(false);
  serve('', 404);
  expect(await locate(image, isOwn)).toBe(address);
  vi.restoreAllMocks();
});

it('fetches a picture once for two screens, and again when the cache was emptied', async () => {
  const server = serve(picture);
  const [one, other] = await Promise.all([locate(PHOTO), locate(PHOTO)]);
  // The array is filled from left to right, so the calls are counted after the third `locate`: two
  // shared one download, the last used the kept copy.
  expect([one, other, await locate(PHOTO), server.mock.calls.length]).toEqual([expect.stringMatching(/^blob:/), one, one, 1]);
  await ImageManager.clearCache();
  await locate(PHOTO);
  expect(server).toHaveBeenCalledTimes(2);
});

it('does not keep a page that came in place of the picture', async () => {
  serve('<h1>Log in</h1>');
  // The status is 200, so only the attempt to show the file as a picture gives the page away.
  expect([await locate(PHOTO), await files.list('KavaTrilo/images')]).toEqual([undefined, []]);
  serve(picture);
  expect(await locate(PHOTO)).toMatch(/^blob:/);
});

it('lets a browser load from the server at once, and from its copy later', async () => {
  window.phone.become('web');
  serve(picture);
  expect(await locate(PHOTO)).toBe(ON_SERVER);
  // The copy is made in the background after the first answer, hence the polling.
  await expect.poll(() => locate(PHOTO)).toMatch(/^blob:/);
});

it('keeps nothing when the cache is switched off', async () => {
  localStorage.setItem('ZORV.imageCache.disactivated', 'true');
  const server = serve(picture);
  expect([await locate(PHOTO), server.mock.calls]).toEqual([ON_SERVER, []]);
});
