/*
 * Checks the proxy that `phonePlugin` makes, both where the native side is missing and where it
 * sends events to a listener.
 */
import '../../test/phone';
import { expect, it, vi } from 'vitest';
import { phonePlugin } from './phonePlugin';

type Badge = { clear(): Promise<void> };
const there = phonePlugin<Badge, { changed: { count: number } }>('Badge');
const absent = phonePlugin<Badge, { changed: { count: number } }>('NotInThisShell');

it.each([
  ['in a browser', 'web', there],
  ['in a shell that lacks it', 'android', absent],
] as const)('%s a plugin says that it is not there, and may still be listened to', async (_, platform, plugin) => {
  window.phone.become(platform);
  // Emptied after the platform is set, so that the list at the end holds only what the plugin
  // itself passed on.
  window.phone.calls.length = 0;
  expect(plugin.isAvailable()).toBe(false);
  plugin.on('changed', () => {})();
  await expect(plugin.clear()).rejects.toMatchObject({ code: 'unavailable' });
  expect(window.phone.calls).toEqual([]);
});

it('a listener hears the phone until it lets go', async () => {
  window.phone.become('ios');
  const heard = vi.fn();
  const stop = there.on('changed', heard);
  await there.clear();
  window.phone.emit('Badge', 'changed', { count: 1 });
  stop();
  // `stop` returns at once, but the removal waits for the promise of `addListener`. Without the
  // poll the second event could still reach the handler.
  await expect.poll(() => window.phone.calls.at(-1)?.method).toBe('removeListener');
  window.phone.emit('Badge', 'changed', { count: 2 });
  expect(heard).toHaveBeenCalledExactlyOnceWith({ count: 1 });
});

it('a plugin that is loaded on demand can be handed on by a promise', async () => {
  // Resolving a promise looks up `then` on the value. The proxy answers undefined there, so it is
  // handed on as it is.
  expect((await Promise.resolve(absent)) === absent).toBe(true);
});
