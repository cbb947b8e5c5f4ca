/*
 * Simulates push registration with a fixed token, sent from a timer so that `register` has
 * resolved before the event. Creating a channel rejects on iOS.
 */
import type { PushNotificationsPlugin } from '@capacitor/push-notifications';

export default {
  /** The token comes later, as an event. */
  register: async () => void setTimeout(() => window.phone.emit('PushNotifications', 'registration', { value: 'simulated-token' })),

  async createChannel() {
    if (window.phone.platform === 'ios') throw new Error('Not implemented on iOS.');
  },
} satisfies Partial<PushNotificationsPlugin>;
