/*
 * Checks that `push.register` settles by the event that follows the call, or by the call's own
 * rejection.
 */
import '../../test/phone';
import { expect, it, vi } from 'vitest';
import { push } from './push';

it('registering waits for the token, and fails when none can come', async () => {
  expect(await push.register()).toBe('simulated-token');
  // The error arrives during the call itself, so `register` must be listening before it asks the
  // plugin.
  vi.spyOn(window.phone.plugins.PushNotifications!, 'register').mockImplementationOnce(() =>
    window.phone.emit('PushNotifications', 'registrationError', { error: 'No service' }),
  );
  await expect(push.register()).rejects.toThrow('No service');
  window.phone.become('web');
  await expect(push.register()).rejects.toMatchObject({ code: 'unavailable' });
});
