import { settings } from '../../platform/settings';

declare global {
  var dataLayer: unknown[] | undefined;
}

/** The tag reads its commands from a list on the page; each is an `arguments` object, not an array. */
function gtag(..._command: unknown[]): void {
  globalThis.dataLayer ??= [];
  // biome-ignore lint/complexity/noArguments: the tag ignores arrays
  dataLayer!.push(arguments);
}

/** The script that takes the reports to the analytics property. Sending and waiting for the network are up to it. */
export const analyticsTag = {
  gtag,

  load(): void {
    const script = document.createElement('script');
    script.async = true;
    script.src = `${settings.analyticsScript}?id=${settings.analyticsId}`;
    document.head.append(script);
    gtag('js', new Date());
    // Left to itself the tag reports the page's whole address, whose query is a credential in the companion site's frame.
    gtag('config', settings.analyticsId, { send_page_view: false, page_location: location.origin + location.pathname });
  },
};
