import '../../test/phone';
import { beforeEach, expect, it, vi } from 'vitest';
import { alarms } from './alarms';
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

it('lists what is due too, and cancels by ids that are too long for the phone', async () => {
  const [shown, first, second] = [reminder(-1000), reminder(3_600_000), reminder(3_600_500)];
  await localNotifications.schedule([shown, first, second]);
  await localNotifications.cancel([]);
  expect(await localNotifications.list()).toEqual([shown, first, second]);
  await localNotifications.cancel([first.id]);
  expect(await localNotifications.list()).toEqual([shown, second]);
});

it('leaves alarms alone, and keeps the tap on one until its handler has come', async () => {
  const [tapped, woken] = [vi.fn(), vi.fn()];
  localNotifications.onTap(tapped);
  await alarms.replaceAll([{ name: 'road', atMs: clock.now() + 3_600_000 }]);
  await localNotifications.schedule([{ ...reminder(3_600_000), id: 'road' }]);
  expect(await localNotifications.list()).toHaveLength(1);
  await localNotifications.cancelAll();

  const { notifications } = (await window.phone.plugins.LocalNotifications!.getPending!({})) as { notifications: object[] };
  window.phone.emit('LocalNotifications', 'localNotificationActionPerformed', { actionId: 'tap', notification: notifications[0] });
  alarms.onWakeup(woken);
  expect(woken).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ alarm: 'road' }));
  expect(tapped).not.toHaveBeenCalled();
  await alarms.replaceAll([]);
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
