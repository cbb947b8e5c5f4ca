/*
 * Accepts the campaign settings without keeping them and reports one fixed installation id.
 */
import type { PushCampaignsPlugin } from '../../app/platform/pushCampaigns';

export default {
  setEnabled: async () => {},
  setLanguage: async () => {},
  getInstallationId: async () => ({ id: 'simulated-installation' }),
} satisfies PushCampaignsPlugin;
