/*
 * Checks what `permissions` answers on each platform, with the phone's plugins simulated and the
 * browser's own interfaces stubbed. Each case sets the platform and the learner's decision first,
 * then calls check and request in a fixed order, since a request changes what a later check
 * answers.
 */
import '../../test/phone';
import { afterEach, expect, it, vi } from 'vitest';
import { permissions } from './permissions';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it.each(['web', 'android'] as const)('on %s notifications are undecided until the learner is asked', async (platform) => {
  window.phone.become(platform);
  window.phone.learner.agrees = false;
  // The request writes its result back into `permission`, so the second check reads "denied". The
  // first one turns "default" into "prompt".
  const browser = { permission: 'default', requestPermission: async () => (browser.permission = 'denied') };
  // Without the global on Android, only the plugin can give an answer other than "unavailable".
  vi.stubGlobal('Notification', platform === 'web' ? browser : undefined);
  const { check, request } = permissions.notifications;
  expect([await check(), await request(), await check()]).toEqual(['prompt', 'denied', 'denied']);
});

it.each([
  // platform → exact alarms before and after the request
  ['android', 'denied', 'granted'],
  ['ios', 'granted', 'granted'],
  ['web', 'unavailable', 'unavailable'],
] as const)('on %s exact alarms are %s, then %s', async (platform, before, after) => {
  window.phone.become(platform);
  window.phone.learner.agrees = true;
  expect([await permissions.exactAlarms.check(), await permissions.exactAlarms.request()]).toEqual([before, after]);
});

it('asking for the microphone does not leave it on, and a device without one has not refused', async () => {
  const { stream } = new AudioContext().createMediaStreamDestination();
  vi.spyOn(navigator.mediaDevices, 'getUserMedia')
    .mockResolvedValueOnce(stream)
    .mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
    .mockRejectedValueOnce(new DOMException('', 'NotFoundError'));
  const { request } = permissions.microphone;
  expect([await request(), await request(), await request()]).toEqual(['granted', 'denied', 'unavailable']);
  // A stream is active as long as one of its tracks is live, so this holds only when the request
  // has stopped them.
  expect(stream.active).toBe(false);
});
