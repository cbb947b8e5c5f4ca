import { afterEach, beforeAll, expect, it, vi } from 'vitest';
import { Session } from '../learning/Session';
import { DynSTR } from '../placeholders/DynSTR';
import { CachedVariable } from '../variables/CachedVariable';
import { BackgroundSynchronizer } from './BackgroundSynchronizer';
import { DBSync } from './DBSync';
import { openSignedIn } from './testSync';

const MINUTE_MS = 60_000;

beforeAll(BackgroundSynchronizer.init);
afterEach(() => Session.off());

async function setSwitch(isOn: boolean): Promise<void> {
  await CachedVariable.set('isSyncPeriodicallyEnabled', isOn);
  BackgroundSynchronizer.reload();
}

/** Answers in which of the minutes a request was made. */
async function pass(minutes: number, requests: unknown[]): Promise<number[]> {
  const withRequest = [];
  for (let minute = 1; minute <= minutes; minute++) {
    const before = requests.length;
    await vi.advanceTimersByTimeAsync(MINUTE_MS);
    await DBSync.whenFree();
    if (requests.length > before) withRequest.push(minute);
  }
  return withRequest;
}

it('waits a minute longer after each failure, ten at most, and one again after a success', async () => {
  const device = await openSignedIn();
  device.underWay = () => Promise.reject(new TypeError('Failed to fetch'));
  await setSwitch(true);
  await setSwitch(true);
  expect(await pass(75, device.requests)).toEqual([1, 3, 6, 10, 15, 21, 28, 36, 45, 55, 65, 75]);

  device.underWay = undefined;
  expect(await pass(13, device.requests)).toEqual([10]);
  await CachedVariable.set('Level', 2);
  expect(await pass(3, device.requests)).toEqual([1]);
  await setSwitch(false);
  expect(await pass(3, device.requests)).toEqual([]);
});

it.each([
  // switch, frame, password, marks
  [true, false, true, [true, false]],
  [false, true, true, [true, false]],
  [false, false, true, []],
  [true, false, false, []],
])('at the start, with the switch %s, in the frame %s, signed in %s, the mark goes %j', async (isOn, isFrame, isSignedIn, expected) => {
  vi.stubGlobal('isWeb', isFrame);
  const device = await openSignedIn();
  await setSwitch(isOn);
  if (!isSignedIn) await DynSTR.set_UserPassword('');
  const marks: boolean[] = [];
  Session.on('syncingStatusChanged', (isShown) => marks.push(isShown));
  DBSync.init(true);
  await vi.waitFor(() => expect(marks).toEqual(expected), { interval: 0, timeout: 10_000 });
  await vi.advanceTimersByTimeAsync(1000);
  // A sync with rows takes two requests.
  expect([marks, device.requests.length, device.isMasked]).toEqual([expected, expected.length, false]);
});

it('leaves neither mark nor mask behind when another sync runs at the start', async () => {
  const device = await openSignedIn();
  await setSwitch(true);
  device.underWay = async () => {
    DBSync.init(true);
    await vi.advanceTimersByTimeAsync(1000);
  };
  await DBSync.syncNow();
  expect([Session.isSyncingInBackground(), device.isMasked, device.requests.length]).toEqual([false, false, 2]);
});
