import '../../test/phone';
import { beforeEach, expect, it, vi } from 'vitest';
import { clock } from './clock';
import { localNotifications } from './localNotifications';
import { permissions } from './permissions';

const reminder = (inMs: number) => {
  const atMs = clock.now() + inMs;
  return { id: `${atMs}`, title: 'Spanish', text: '12 cards wait', atMs, data: '#learn/review|es' };
};

beforeEach(async () => {
  await permissions.notifications.request();
  await localNotifications.cancelAll();
});

it('lists what is still to come, and cancels by ids that are too long for the phone', async () => {
  const [shown, first, second] = [reminder(-1000), reminder(3_600_000), reminder(3_600_500)];
  await localNotifications.schedule([shown, first, second]);
  await localNotifications.cancel([]);
  expect(await localNotifications.list()).toEqual([first, second]);
  await localNotifications.cancel([first.id]);
  expect(await localNotifications.list()).toEqual([second]);
});

it('tells of a tap, and not of a notification that was swiped away', async () => {
  const [tapped, scheduled] = [vi.fn(), reminder(3_600_000)];
  localNotifications.onTap(tapped);
  await localNotifications.schedule([scheduled]);
  const { notifications } = (await window.phone.plugins.LocalNotifications!.getPending!({})) as { notifications: object[] };
  for (const actionId of ['dismiss', 'tap'])
    window.phone.emit('LocalNotifications', 'localNotificationActionPerformed', { actionId, notification: notifications[0] });
  expect(tapped).toHaveBeenCalledExactlyOnceWith(scheduled);
});
