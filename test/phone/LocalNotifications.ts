/*
 * Simulates local notifications in memory: scheduling checks the permission and the ids, keeps
 * each notification as pending and sets a timer that emits `localNotificationReceived`. Display
 * and exact alarms are separate permissions, and both take their answer from `learner.agrees` at
 * the moment of asking. A reload of the page resets all of it.
 */
import type { PermissionState } from '@capacitor/core';
import type { LocalNotificationSchema, LocalNotificationsPlugin } from '@capacitor/local-notifications';
import { learner } from './parts/learner';

/** A longer one would end at once. */
const LONGEST_TIMER_MS = 2 ** 31;

const pending = new Map<number, LocalNotificationSchema>();
const timers = new Map<number, number>();
let display: PermissionState = 'prompt';
let exactAlarm: PermissionState = 'denied';

const decide = (): PermissionState => (learner.agrees ? 'granted' : 'denied');

function onlyOnAndroid() {
  if (window.phone.platform !== 'android') throw new Error('Not implemented on iOS.');
}

/**
 * An id that was never planned does no harm here, since `clearTimeout` ignores undefined.
 */
function forget(id: number) {
  clearTimeout(timers.get(id));
  pending.delete(id);
}

/** Android goes on listing what it has shown. */
function deliver(notification: LocalNotificationSchema) {
  if (window.phone.platform === 'ios') pending.delete(notification.id);
  window.phone.emit('LocalNotifications', 'localNotificationReceived', notification);
}

function plan(notification: LocalNotificationSchema) {
  const { id, schedule } = notification;
  // Planning an id again replaces it; without this the old timer would still deliver the earlier
  // notification.
  forget(id);
  pending.set(id, notification);
  const inMs = new Date(schedule?.at ?? Date.now()).getTime() - Date.now();
  // Without a time the delay is about 0, and a past time gives a negative one; both fire at once.
  // A notification 30 days ahead is over the limit of about 24.8 days, so it stays pending without
  // a timer.
  if (inMs < LONGEST_TIMER_MS) timers.set(id, window.setTimeout(deliver, inMs, notification));
}

export default {
  checkPermissions: async () => ({ display }),

  async requestPermissions() {
    // A granted permission stays, even if `agrees` has since turned false; a denied one is decided
    // anew.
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
    // `| 0` wraps to 32 bits and cuts fractions, so 2147483648 turns into -2147483648 and is
    // refused. The check covers the whole list before anything is planned, so one bad id leaves
    // nothing half scheduled.
    if (notifications.some(({ id }) => id !== (id | 0))) throw new Error('The identifier must be a 32-bit integer.');
    for (const notification of notifications) plan(notification);
    return { notifications: notifications.map(({ id }) => ({ id })) };
  },

  getPending: async () => ({ notifications: [...pending.values()] }),

  async cancel({ notifications }) {
    if (notifications.length === 0) throw new Error('Must provide a notifications array.');
    for (const { id } of notifications) forget(id);
  },
} satisfies Partial<LocalNotificationsPlugin>;
