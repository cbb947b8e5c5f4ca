import type { NetworkPlugin } from '@capacitor/network';

export default {
  /** A phone that has lost its network is still without it when the app starts again. */
  getStatus: async () => JSON.parse(sessionStorage['phone.network'] ?? 'null') ?? { connected: true, connectionType: 'wifi' },
} satisfies Partial<NetworkPlugin>;
