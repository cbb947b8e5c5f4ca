import { phonePlugin } from './phonePlugin';

/** What a shell's native side has to offer. */
export interface PushCampaignsPlugin {
  setEnabled(options: { enabled: boolean }): Promise<void>;
  /** A locale such as "fr_FR"; without one, the phone's own. */
  setLanguage(options: { locale?: string }): Promise<void>;
  /** By this id the support finds the phone at the service. */
  getInstallationId(): Promise<{ id: string }>;
}

/** The service through which the maker sends push messages to many learners. */
export const pushCampaigns = phonePlugin<PushCampaignsPlugin>('PushCampaigns');
