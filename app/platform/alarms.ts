import { clock } from './clock';
import { ANDROID_LOOK, cancelNative, listNative, nativeId, notificationPlugin } from './notificationPlugin';
import { isAlarm, onNotificationTap } from './notificationTaps';
import { permissions } from './permissions';

export type Alarm = { name: string; atMs: number; message?: string };

/** Which alarm rang, and the time that it was set for. */
export type Wakeup = { alarm: string; atMs: number };

/** The negative numbers are the alarms' own. */
const alarmId = (name: string) => ~nativeId(name);

const toNative = ({ name, atMs, message = '' }: Alarm, isExact: boolean) => ({
  id: alarmId(name),
  title: document.title,
  body: message,
  // No file has this name, so the system plays its own sound. Without a name an iPhone stays silent.
  sound: 'default',
  schedule: { at: new Date(atMs), allowWhileIdle: true },
  isExactNotification: isExact,
  foreground: true,
  ...ANDROID_LOOK,
  extra: { alarm: name, atMs } satisfies Wakeup,
});

async function arm(list: Alarm[]): Promise<void> {
  if (list.length === 0) return;
  // Without the permission, Android would open its settings at each arming.
  const isExact = (await permissions.exactAlarms.check()) === 'granted';
  await notificationPlugin.schedule({ notifications: list.map((alarm) => toNative(alarm, isExact)) });
}

/** An alarm rings as a notification with a sound, and needs the permission "notifications". It does not open the app by itself. */
export const alarms = {
  isAvailable: notificationPlugin.isAvailable,

  /**
   * Takes the place of all alarms that were set before. When the phone refuses, those stay.
   * One whose time has passed is left as it is: its notification may still be waiting for a tap.
   */
  async replaceAll(list: Alarm[]): Promise<void> {
    const before = (await listNative()).filter(({ extra }) => isAlarm(extra));
    await arm(list.filter(({ atMs }) => atMs > clock.now()));
    await cancelNative(before.map(({ id }) => id).filter((id) => !list.some(({ name }) => alarmId(name) === id)));
  },

  /** An alarm has arrived while the app runs, or was tapped. One alarm can do both. */
  onWakeup(handler: (wakeup: Wakeup) => void): void {
    onNotificationTap('alarm', handler);
    notificationPlugin.on('localNotificationReceived', ({ extra }) => isAlarm(extra) && handler(extra));
  },
};
