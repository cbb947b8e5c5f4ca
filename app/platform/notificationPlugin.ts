import type { ActionPerformed, LocalNotificationSchema, LocalNotificationsPlugin } from '@capacitor/local-notifications';
import { phonePlugin } from './phonePlugin';

type Events = { localNotificationActionPerformed: ActionPerformed; localNotificationReceived: LocalNotificationSchema };

/** Under both notifications and alarms. It also knows the permissions to notify and to ring on time. */
export const notificationPlugin = phonePlugin<LocalNotificationsPlugin, Events>('LocalNotifications');

/** Android numbers notifications with 32 bits, too few for an id that is a time in milliseconds. Never negative. */
export const nativeId = (id: string): number =>
  [...id].reduce((hash, letter) => Math.imul(hash, 31) + letter.charCodeAt(0), 0) & 0x7fffffff;

/** Android lists those too that it has shown. */
export const listNative = async () => (await notificationPlugin.getPending()).notifications;

export async function cancelNative(ids: number[]): Promise<void> {
  // The phone rejects an empty list.
  if (ids.length > 0) await notificationPlugin.cancel({ notifications: ids.map((id) => ({ id })) });
}

/** The icons are drawables that `npm run phones` puts into the Android project. */
export const ANDROID_LOOK = { smallIcon: 'ic_stat_ic_launcher', largeIcon: 'icon', iconColor: '#FFA500' };
