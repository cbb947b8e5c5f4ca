import { settings } from '../../platform/settings';
import { Localization } from '../localization/Localization';

declare global {
  var dataLayer: unknown[] | undefined;
}

/** The tag reads its commands from a list on the page; each is an `arguments` object, not an array. */
function gtag(..._command: unknown[]): void {
  globalThis.dataLayer ??= [];
  // biome-ignore lint/complexity/noArguments: the tag ignores arrays
  dataLayer!.push(arguments);
}

/**
 * An address without what it says of the learner: the account page carries an e-mail address,
 * the query of the companion site's frame a credential.
 */
const withoutSecrets = (route: string) =>
  route
    .replace(/\?.*/, '')
    .split('/')
    .map((segment) => (/@|%40/i.test(segment) ? 'email' : segment))
    .join('/');

/** Usage of the app. Silent unless the deployment has an id for it. */
export const Analytics = {
  setup(): void {
    if (!settings.analyticsId) return;
    const script = document.createElement('script');
    script.async = true;
    script.src = `${settings.analyticsScript}?id=${settings.analyticsId}`;
    document.head.append(script);
    gtag('js', new Date());
    gtag('config', settings.analyticsId, { send_page_view: false, page_location: location.origin + location.pathname });
  },

  /** Each time a course is open. There is no report of launches yet. */
  init(): void {},

  trackPage(route: string): void {
    if (settings.analyticsId) gtag('event', 'page_view', { page_path: `/${Localization.getAppVersion()}/${withoutSecrets(route)}` });
  },

  trackEvent(category: string, action: string, label?: string, value?: number): void {
    if (settings.analyticsId)
      gtag('event', action, { event_category: `${Localization.getAppVersion()}/${category}`, event_label: label, value });
  },
};
