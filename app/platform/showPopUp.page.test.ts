import { afterEach, expect, it, vi } from 'vitest';
import { showPopUp } from './showPopUp';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it.each([
  ['blocked', null, 0],
  ['left open', { closed: false }, 25_000],
])('nobody waits for ever on a window that is %s', async (_, popUp, waitedMs) => {
  vi.useFakeTimers({ now: 0 });
  vi.spyOn(window, 'open').mockReturnValue(popUp as Window | null);
  const answer = showPopUp('about:blank', { name: '', width: 640, height: 480, patienceMs: 25_000 });
  await vi.runAllTimersAsync();
  expect([await answer, Date.now()]).toEqual([false, waitedMs]);
});
