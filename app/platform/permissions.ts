import { notificationPlugin } from './notificationPlugin';
import { shell } from './shell';

/** "prompt": the learner has not decided yet. */
export type PermissionAnswer = 'granted' | 'denied' | 'prompt' | 'unavailable';

export interface Permission {
  /** Shows the learner nothing. */
  check(): Promise<PermissionAnswer>;
  /** Asks the learner, unless that is decided. Browsers do so only after a tap. */
  request(): Promise<PermissionAnswer>;
}

/** Browsers say "default" and Android "prompt-with-rationale" for what is not decided. */
const toAnswer = (state: string): PermissionAnswer => (state === 'granted' || state === 'denied' ? state : 'prompt');

async function toNotify(asks: boolean): Promise<PermissionAnswer> {
  if (notificationPlugin.isAvailable()) {
    const { display } = await (asks ? notificationPlugin.requestPermissions() : notificationPlugin.checkPermissions());
    return toAnswer(display);
  }
  if (shell.isNative() || !globalThis.Notification) return 'unavailable';
  return toAnswer(asks ? await Notification.requestPermission() : Notification.permission);
}

async function toRingOnTime(asks: boolean): Promise<PermissionAnswer> {
  if (!notificationPlugin.isAvailable()) return 'unavailable';
  if (shell.platform() === 'ios') return 'granted';
  const plugin = notificationPlugin;
  const setting = await (asks ? plugin.changeExactNotificationSetting() : plugin.checkExactNotificationSetting());
  return toAnswer(setting.exact_alarm);
}

/** A phone's web view passes the page's question on to the system, so this needs no plugin. */
const microphone: Permission = {
  async check() {
    if (!navigator.mediaDevices) return 'unavailable';
    // Android's web view does not tell before it is asked.
    const status = await navigator.permissions?.query({ name: 'microphone' }).catch(() => undefined);
    return status?.state ?? 'prompt';
  },

  async request() {
    try {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
      for (const track of stream.getTracks()) track.stop();
      return 'granted';
    } catch (error) {
      return (error as Error).name === 'NotAllowedError' ? 'denied' : 'unavailable';
    }
  },
};

/** What the learner has to allow. The app's own files need no permission. */
export const permissions = {
  microphone,
  /** Scheduled and pushed ones alike. */
  notifications: { check: () => toNotify(false), request: () => toNotify(true) },
  /** Only Android asks for it, on a screen of its settings. */
  exactAlarms: { check: () => toRingOnTime(false), request: () => toRingOnTime(true) },
} satisfies Record<string, Permission>;
