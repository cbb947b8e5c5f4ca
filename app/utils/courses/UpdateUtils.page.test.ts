import '../../../test/phone';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { exportDateParam } from '../database/opening/exportDate';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { readLocalized } from '../localization/LocalizedRecord';
import { SoundDownloader } from '../sound/SoundDownloader';
import { UpdateUtils } from './UpdateUtils';

function publish(text: string | null, status = 200) {
  const bucket = vi.fn(async (_address: string) => new Response(text, { status }));
  vi.stubGlobal('fetch', bucket);
  return bucket;
}

beforeEach(() => {
  window.phone.become('android');
  Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: 'es', VERSION: '10.10', BUILD_NUMBER: '5' });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  localStorage.clear();
});

it.each([
  // marker, date of the loaded content → offered; the build is of 5000
  ['6000\n', null, 6000],
  ['5000', null, undefined],
  ['6000', 6000, undefined],
  ['4000', 3000, 4000],
  ['6000;10.1', null, 6000],
  ['6000;10.9', null, undefined],
  ['6000;', null, 6000],
  ['<html>', null, undefined],
])('the marker %j with content of %s offers %s', async (marker, savedMs, offered) => {
  publish(marker);
  LocalParams.setParam(exportDateParam('es'), savedMs);
  expect(await UpdateUtils.canPerformContentUpdate(false)).toBe(offered);
});

it('looks again on the second calendar day after a marker came, or when it is told to', async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 23, 59), toFake: ['Date'] });
  const check = UpdateUtils.canPerformContentUpdate;
  for (const [text, status] of [
    [null, 204],
    [null, 500],
    ['<!doctype html>', 200],
  ] as const) {
    publish(text, status);
    expect(await check(false)).toBeUndefined();
  }
  publish('6000');
  expect(await check(false)).toBe(6000);
  vi.setSystemTime(new Date(2026, 2, 2, 23, 59));
  expect(await check(false)).toBeUndefined();
  vi.setSystemTime(new Date(2026, 2, 3, 0, 0));
  expect([await check(false), await check(false), await check(true)]).toEqual([6000, undefined, 6000]);
});

it.each([
  // installed, published → downloaded
  ['6.48', ' 6.5\n', ['6.5']],
  ['6.48', '6.48', []],
  ['6.48', 'soon', []],
  ['', '6.5', []],
])('with the sounds %j installed and %j published, %j is downloaded', async (installed, published, downloaded) => {
  const download = vi.spyOn(SoundDownloader, 'downloadAllSounds').mockResolvedValue();
  const bucket = publish(published);
  LocalParams.setSoundsVersionNumber(installed, Localization.getGuestCourseId());
  await UpdateUtils.checkIfNeedToUpdateSoundVersion({ isContentSwitch: true });
  expect(download.mock.calls.map(([version]) => version)).toEqual(downloaded);
  expect(bucket.mock.calls.flat().filter((address) => `${address}`.endsWith('/android/es/sw/sound_version.txt'))).toHaveLength(
    installed ? 1 : 0,
  );
});
