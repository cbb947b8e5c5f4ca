import { ANDROID_LOOK, cancelNative, listNative, nativeId, notificationPlugin } from './notificationPlugin';
import { isAlarm, onNotificationTap } from './notificationTaps';

export type LocalNotification = {
  /** A second notification with the same id takes the place of the first. */
  id: string;
  title: string;
  text: string;
  atMs: number;
  /** Comes back when the learner taps the notification. */
  data?: string;
  /** For the app's icon, from the moment when the notification shows. */
  badge?: number;
};

const toNative = (notification: LocalNotification) => ({
  id: nativeId(notification.id),
  title: notification.title,
  body: notification.text,
  badge: notification.badge,
  schedule: { at: new Date(notification.atMs), allowWhileIdle: true },
  // For an exact one, Android would send the learner to its settings.
  isExactNotification: false,
  foreground: true,
  ...ANDROID_LOOK,
  // The two systems give back different fields, but both this one as it was.
  extra: notification,
});

const listOwn = async () => (await listNative()).filter(({ extra }) => !isAlarm(extra));

/** Notifications that the phone shows at a set time, also while the app is closed. A browser cannot. */
export const localNotifications = {
  isAvailable: notificationPlugin.isAvailable,

  /** Needs the permission "notifications". */
  async schedule(notifications: LocalNotification[]): Promise<void> {
    await notificationPlugin.schedule({ notifications: notifications.map(toNative) });
  },

  /** Those that the phone still holds. An Android phone also has those that are due, and on show. */
  list: async (): Promise<LocalNotification[]> => (await listOwn()).map(({ extra }) => extra).filter((notification) => notification?.atMs),

  cancel: (ids: string[]): Promise<void> => cancelNative(ids.map(nativeId)),

  /** Alarms stay. */
  cancelAll: async (): Promise<void> => cancelNative((await listOwn()).map(({ id }) => id)),

  /** For one handler, which also gets the tap that started the app. */
  onTap: (handler: (notification: Partial<LocalNotification>) => void): void => onNotificationTap('other', handler),
};
