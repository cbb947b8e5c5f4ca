import { origin, settings } from '../platform/settings';
import { ZORV } from '../utils/base/ZORV';
import type { RejectionMessage } from '../utils/database/opening/BrowserRejection';

/** The companion site shows the app in a frame, and the two speak by messages. */
export function tellParentPage(message: 'app-loaded' | 'cross-domain-err' | RejectionMessage): void {
  if (top !== window) top?.postMessage(message, '*');
}

/** Browsers may block the storage of a framed page; the site around it then explains what to do. */
export function reportBlockedStorage(): void {
  try {
    sessionStorage.getItem('probe');
  } catch {
    tellParentPage('cross-domain-err');
  }
}

/** Only the page around the frame, and only the companion site, may send the app somewhere. */
export function followParentPage(): void {
  const companion = new URL(settings.companionHost, origin).origin;
  addEventListener('message', ({ data, source, origin: sender }) => {
    if (parent === window || source !== parent || sender !== companion) return;
    if (data?.type === 'ZORV_GOTO' && typeof data.url === 'string') ZORV.trigger('gotoURL', data.url);
  });
}
