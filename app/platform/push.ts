import type {
  ActionPerformed,
  Channel,
  PushNotificationSchema,
  PushNotificationsPlugin,
  RegistrationError,
  Token,
} from '@capacitor/push-notifications';
import { phonePlugin } from './phonePlugin';
import { shell } from './shell';

/** All of it comes from outside: plain texts, and fields that are whatever the sender put there. */
export type PushMessage = { title?: string; body?: string; fields: Record<string, unknown> };

type Events = {
  registration: Token;
  registrationError: RegistrationError;
  pushNotificationReceived: PushNotificationSchema;
  pushNotificationActionPerformed: ActionPerformed;
};

const plugin = phonePlugin<PushNotificationsPlugin, Events>('PushNotifications');

const toMessage = ({ title, body, data }: PushNotificationSchema): PushMessage => ({ title, body, fields: data ?? {} });

/** Messages that a server sends to the phone. To be shown they need the permission "notifications". */
export const push = {
  isAvailable: plugin.isAvailable,

  /** Answers the token by which a server reaches this phone: a secret, not for logs. */
  register(): Promise<string> {
    const stops: (() => void)[] = [];
    return new Promise<string>((resolve, reject) => {
      stops.push(push.onToken(resolve));
      stops.push(plugin.on('registrationError', ({ error }) => reject(new Error(error))));
      plugin.register().catch(reject);
    }).finally(() => {
      for (const stop of stops) stop();
    });
  },

  /** Android sorts notifications into channels; an iPhone has none to make. */
  async createChannel(channel: Channel): Promise<void> {
    if (shell.platform() !== 'ios') await plugin.createChannel(channel);
  },

  /** The first token, and each one that replaces it. */
  onToken: (handler: (token: string) => void) => plugin.on('registration', ({ value }) => handler(value)),

  /** A message came while the app was in front. */
  onMessage: (handler: (message: PushMessage) => void) => plugin.on('pushNotificationReceived', (message) => handler(toMessage(message))),

  /** The learner tapped one that came while it was not. */
  onTap: (handler: (message: PushMessage) => void) =>
    plugin.on('pushNotificationActionPerformed', ({ actionId, notification }) => actionId === 'tap' && handler(toMessage(notification))),
};
