import { origin, settings } from '../platform/settings';
import { ZORV } from '../utils/base/ZORV';
import type { RejectionMessage } from '../utils/database/opening/BrowserRejection';

/** The companion site shows the app in a frame, and the two speak by messages. */
export function tellParentPage(message: 'app-loaded' | 'listen-for-content' | 'cross-domain-err' | RejectionMessage): void {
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

/**
 * Only the page around the frame is heard, and only the companion site: without one, a page of the app's own origin.
 * Answers the function that ends the listening.
 */
export function onParentMessage(take: (message: Record<string, unknown>) => void): () => void {
  const companion = new URL(settings.companionHost, origin).origin;
  const listener = ({ data, source, origin: sender }: MessageEvent) => {
    if (parent !== window && source === parent && sender === companion) take(data ?? {});
  };
  addEventListener('message', listener);
  return () => removeEventListener('message', listener);
}

/** The companion site may send the app somewhere. */
export function followParentPage(): void {
  onParentMessage(({ type, url }) => {
    if (type === 'ZORV_GOTO' && typeof url === 'string') ZORV.trigger('gotoURL', url);
  });
}
