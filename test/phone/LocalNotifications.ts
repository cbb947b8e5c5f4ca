import type { PermissionState } from '@capacitor/core';
import type { LocalNotificationSchema, LocalNotificationsPlugin } from '@capacitor/local-notifications';
import { learner } from './parts/learner';

const pending = new Map<number, LocalNotificationSchema>();
let display: PermissionState = 'prompt';
let exactAlarm: PermissionState = 'denied';

const decide = (): PermissionState => (learner.agrees ? 'granted' : 'denied');

function onlyOnAndroid() {
  if (window.phone.platform !== 'android') throw new Error('Not implemented on iOS.');
}

export default {
  checkPermissions: async () => ({ display }),

  async requestPermissions() {
    if (display !== 'granted') display = decide();
    return { display };
  },

  async checkExactNotificationSetting() {
    onlyOnAndroid();
    return { exact_alarm: exactAlarm };
  },

  async changeExactNotificationSetting() {
    onlyOnAndroid();
    exactAlarm = decide();
    return { exact_alarm: exactAlarm };
  },

  async schedule({ notifications }) {
    if (display !== 'granted') throw new Error('Notifications are not enabled on this device.');
    if (notifications.some(({ id }) => id !== (id | 0))) throw new Error('The identifier must be a 32-bit integer.');
    for (const notification of notifications) pending.set(notification.id, notification);
    return { notifications: notifications.map(({ id }) => ({ id })) };
  },

  getPending: async () => ({ notifications: [...pending.values()] }),

  async cancel({ notifications }) {
    if (notifications.length === 0) throw new Error('Must provide a notifications array.');
    for (const { id } of notifications) pending.delete(id);
  },

  cancelAll: async () => pending.clear(),
} satisfies Partial<LocalNotificationsPlugin>;
