import type { ActionPerformed, LocalNotificationsPlugin } from '@capacitor/local-notifications';
import { clock } from './clock';
import { phonePlugin } from './phonePlugin';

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

/** It also knows the permissions to notify and to ring on time. */
export const notificationPlugin = phonePlugin<LocalNotificationsPlugin, { localNotificationActionPerformed: ActionPerformed }>(
  'LocalNotifications',
);

/** Android numbers notifications with 32 bits, too few for an id that is a time in milliseconds. */
const nativeId = (id: string) => [...id].reduce((hash, letter) => (Math.imul(hash, 31) + letter.charCodeAt(0)) | 0, 0);

const toNative = (notification: LocalNotification) => ({
  id: nativeId(notification.id),
  title: notification.title,
  body: notification.text,
  badge: notification.badge,
  schedule: { at: new Date(notification.atMs), allowWhileIdle: true },
  // For an exact one, Android would send the learner to its settings.
  isExactNotification: false,
  foreground: true,
  // The two systems give back different fields, but both this one as it was.
  extra: notification,
});

/** Notifications that the phone shows at a set time, also while the app is closed. A browser cannot. */
export const localNotifications = {
  isAvailable: notificationPlugin.isAvailable,

  /** Needs the permission "notifications". */
  async schedule(notifications: LocalNotification[]): Promise<void> {
    await notificationPlugin.schedule({ notifications: notifications.map(toNative) });
  },

  /** Those that are still to come. */
  async list(): Promise<LocalNotification[]> {
    const { notifications } = await notificationPlugin.getPending();
    // Android lists those too that it has shown.
    return notifications.map(({ extra }) => extra).filter((notification) => notification?.atMs > clock.now());
  },

  async cancel(ids: string[]): Promise<void> {
    // The phone rejects an empty list.
    if (ids.length > 0) await notificationPlugin.cancel({ notifications: ids.map((id) => ({ id: nativeId(id) })) });
  },

  cancelAll: (): Promise<void> => notificationPlugin.cancelAll(),

  /** The phone keeps a tap that started the app for the first listener. */
  onTap: (handler: (notification: LocalNotification) => void) =>
    notificationPlugin.on(
      'localNotificationActionPerformed',
      ({ actionId, notification }) => actionId === 'tap' && handler(notification.extra),
    ),
};
