import '../../test/phone';
import { expect, it } from 'vitest';
import { initLinks } from './links';

initLinks();

it.each([
  ['ios', 'InAppBrowser'],
  ['android', 'AppLauncher'],
] as const)('on %s, a link to a new window goes to the plugin %s and leaves the app where it is', async (platform, plugin) => {
  const url = `https://example.org/${platform}`;
  window.phone.become(platform);
  const link = document.body.appendChild(Object.assign(document.createElement('a'), { href: url, target: '_blank' }));
  const isFollowed = link.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
  expect(isFollowed).toBe(false);
  await expect.poll(() => window.phone.calls.at(-1)).toMatchObject({ plugin, options: { url } });
});
