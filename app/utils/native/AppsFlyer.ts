import { attribution, trackingConsent } from '../../platform/attribution';
import { settings } from '../../platform/settings';
import { Logger } from '../base/Logger';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';

/** So long an iPhone waits for the learner's answer about tracking before it reports. */
const WAIT_FOR_CONSENT_SECONDS = 10;

let started: Promise<unknown> | undefined;

/** Tells where an installation came from, and that it led to an account. */
export const AppsFlyer = {
  EVENTS: { EVENT_SIGNUP: { name: 'af_complete_registration', value: 'account_signup' } },

  /** A build without a key counts as one without the plugin. */
  hasPluginInstalled: (): boolean => attribution.isAvailable() && !!Localization.LOCALIZED.APPSFLYER_KEY,

  /** Answers whether the service runs, and never rejects. */
  async init(): Promise<boolean> {
    if (!AppsFlyer.hasPluginInstalled()) return false;
    // Any status will do, and so will none: the service keeps to it by itself.
    if (!Device.isAndroid) await AppsFlyer.getTrackingAuthorizationStatus().catch(() => {});
    try {
      await AppsFlyer.setup();
      Logger.info('Appsflyer.setup ok');
      return true;
    } catch {
      Logger.warn('Appsflyer.setup nok');
      return false;
    }
  },

  /** Starts the service once. Who asks meanwhile shares the outcome, and after a failure the next one tries again. */
  async setup(): Promise<void> {
    started ??= attribution.initSDK(startOptions()).catch((error) => {
      started = undefined;
      throw error;
    });
    await started;
  },

  getTrackingAuthorizationStatus: async () => (await trackingConsent.getStatus()).status,

  async logEvent(name: string, values: Record<string, string | number>): Promise<void> {
    await attribution.logEvent({ eventName: name, eventValue: values });
  },
};

const startOptions = () => ({
  devKey: Localization.LOCALIZED.APPSFLYER_KEY,
  isDebug: false,
  appID: settings.appStoreId,
  waitForATTUserAuthorization: WAIT_FOR_CONSENT_SECONDS,
});
