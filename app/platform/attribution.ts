import { phonePlugin } from './phonePlugin';

/** What a shell's native side has to offer. */
export interface AttributionPlugin {
  /** `waitForATTUserAuthorization`: seconds that an iPhone waits for the learner's answer about tracking before it reports. */
  start(options: { devKey: string; appId: string; isDebug: boolean; waitForATTUserAuthorization: number }): Promise<void>;
  /** iPhone only: whether the learner allows tracking. */
  getTrackingStatus(): Promise<{ status: 'authorized' | 'denied' | 'restricted' | 'notDetermined' }>;
  logEvent(options: { name: string; values: Record<string, string | number> }): Promise<void>;
}

/** The service that tells the maker which advertisement led to an installation. */
export const attribution = phonePlugin<AttributionPlugin>('Attribution');
