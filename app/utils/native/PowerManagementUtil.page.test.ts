import { afterEach, expect, it, vi } from 'vitest';
import { Logger } from '../base/Logger';
import { PowerManagementUtil } from './PowerManagementUtil';

Logger.modeDebug = false;

/** The browser's locks that are still held. */
const held = new Set<object>();
const request = vi.spyOn(navigator.wakeLock, 'request').mockImplementation(async () => {
  const lock = { release: async () => void held.delete(lock) };
  held.add(lock);
  return lock as unknown as WakeLockSentinel;
});

const comeBack = () => {
  held.clear(); // the browser took them when the page was hidden
  document.dispatchEvent(new Event('visibilitychange'));
};

afterEach(() => PowerManagementUtil.release());

it('keeps the screen awake until released, also after the page was hidden', async () => {
  await PowerManagementUtil.acquire();
  comeBack();
  await vi.waitFor(() => expect(held.size).toBe(1));
  await PowerManagementUtil.release();
  expect(held.size).toBe(0);
  comeBack();
  expect(held.size).toBe(0);
});

it('lets go of everything when screens overlap', async () => {
  await Promise.all([PowerManagementUtil.acquire(), PowerManagementUtil.acquire(), PowerManagementUtil.release()]);
  expect(held.size).toBe(0);
});

it('only logs a refusal', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  request.mockRejectedValueOnce(new DOMException('Battery is low', 'NotAllowedError'));
  await PowerManagementUtil.acquire();
  expect(log).toHaveBeenCalledExactlyOnceWith('POWERMANAGEMENT : Lock screen on error');
});
