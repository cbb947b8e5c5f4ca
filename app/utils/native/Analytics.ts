import { Latch } from '../../platform/Latch';
import { settings } from '../../platform/settings';
import { Logger } from '../base/Logger';
import { ZORV } from '../base/ZORV';
import { DynValues } from '../database/DynValues';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { DynSTR } from '../placeholders/DynSTR';
import { CachedVariable } from '../variables/CachedVariable';
import { analyticsTag } from './analyticsTag';

const { gtag } = analyticsTag;

/** Until it is open, reports are dropped. */
const setupDone = new Latch();
let isFollowingLaunches = false;

const withoutEmail = (text: string) => (/@|%40/i.test(text) ? 'email' : text);

/**
 * An address without what it says of the learner: the account page carries an e-mail address,
 * the query of the companion site's frame a credential.
 */
const withoutSecrets = (route: string) => route.replace(/\?.*/, '').split('/').map(withoutEmail).join('/');

/** Usage of the app. Silent unless the deployment has an id for it. */
export const Analytics = {
  async setup(): Promise<void> {
    if (!settings.analyticsId) return;
    await CachedVariable.whenLoaded();
    analyticsTag.load();
    setupDone.open();
  },

  /** Comes each time a course is open, but a course switch is no launch. */
  init(): void {
    if (isFollowingLaunches) return;
    isFollowingLaunches = true;
    Logger.debug('Analytics init');
    Analytics.startApp();
    ZORV.on('app-resumed', Analytics.startApp);
  },

  startApp(): void {
    if (Device.isNativeShell) void setupDone.when().then(Analytics.doTrackingPreSetup);
  },

  /** The report of a launch. Its dimensions travel with all later reports too. */
  doTrackingPreSetup(): void {
    Logger.debug('Analytics: track app started');
    const { VERSION, TYPE_VERSION } = Localization.LOCALIZED;
    const nbCardKnown = DynValues.getCachedNumberOfCardsKnown();
    Analytics.setVariable(1, 'appName', DynSTR.get_AppName());
    Analytics.setVariable(2, 'appVersion', VERSION);
    Analytics.setVariable(3, 'translationLang', DynSTR.get_translationLngCode());
    Analytics.setVariable(4, 'originalLang', DynSTR.get_originalLngCode());
    Analytics.setVariable(5, 'typeVersion', TYPE_VERSION ?? 'normal');
    if (nbCardKnown) Analytics.setVariable(6, 'nbCardKnown', nbCardKnown);
    Analytics.trackPage('application_launch');
    Analytics.trackEvent('zorv', 'launch', 'version', VERSION);
  },

  trackPage(route: string): void {
    if (!setupDone.isOpen) return;
    const appName = DynSTR.get_AppName();
    const page = `/${appName}/${withoutSecrets(route)}`;
    Logger.debug(`Analytics : Track pageView with ga : ${page}`);
    if (Device.isNativeShell) gtag('event', 'screen_view', { app_name: appName, app_version: DynSTR.get_Version(), screen_name: page });
    else gtag('event', 'pageview', { hit_type: 'pageview', page });
  },

  /** The property counts whole numbers: "11.17" is 11, and what begins with no digit 0. */
  trackEvent(category: string, action: string, label?: string, value?: number | string): void {
    if (!setupDone.isOpen) return;
    const event = {
      event_category: `${DynSTR.get_AppName()}/${category}`,
      // The label of a search is whatever the learner typed.
      event_label: label && withoutEmail(label),
      value: Number.parseInt(`${value}`, 10) || 0,
    };
    Logger.debug(`Analytics : Track event with ga : ${[event.event_category, action, event.event_label, event.value].join(', ')}`);
    gtag('event', action, event);
  },

  setVariable(index: number, name: string, value: string | number): void {
    Logger.debug(`Analytics : Set variable with ga : ${index}, name: ${name} value: ${value}`);
    if (setupDone.isOpen) gtag('set', { custom_dimension: `cd${index}`, [name]: value });
  },
};
