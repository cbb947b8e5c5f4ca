import type { NetworkPlugin } from '@capacitor/network';

export default {
  getStatus: async () => ({ connected: true, connectionType: 'wifi' }),
} satisfies Partial<NetworkPlugin>;
