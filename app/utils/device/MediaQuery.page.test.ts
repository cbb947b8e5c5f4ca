/*
 * Checks in a browser page how the window's size decides layout and font size, and in which order
 * the layout events go out.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { MediaQuery } from './MediaQuery';

// 400 × 600 keeps the smartphone layout, yet gets the large font, since 400 ≥ 399 and 600 ≥ 569.
it.each([
  // width, height → tablet, font size
  [800, 600, true, 19],
  [400, 600, false, 19],
  [360, 640, false, 15],
])('%i × %i: tablet %s, font size %i', async (width, height, isTablet, fontSize) => {
  await page.viewport(width, height);
  expect([MediaQuery.isTablet, MediaQuery.getDefaultFontSize()]).toEqual([isTablet, fontSize]);
});

it('announces the layout before each change of the window', async () => {
  await page.viewport(360, 640);
  const heard: string[] = [];
  for (const name of ['tabletLayout', 'smartphoneLayout', 'resize', 'orientationChange'] as const)
    MediaQuery.on(name, () => heard.push(name));
  // Listeners come first, because `init` itself announces the layout: the first entry heard is its
  // own.
  MediaQuery.init();
  await page.viewport(380, 640);
  await vi.waitFor(() => expect(heard).toEqual(['smartphoneLayout', 'smartphoneLayout', 'resize']));
  window.dispatchEvent(new Event('orientationchange'));
  expect(heard.slice(3)).toEqual(['smartphoneLayout', 'orientationChange']);
});
