/*
 * Simulates the in-app browser as a single open flag: opening sets it, while closing clears it and
 * tells the page with `browserClosed`.
 */
import type { InAppBrowserPlugin } from '@capacitor/inappbrowser';

let isOpen = false;

export default {
  async openInWebView({ url }) {
    if (!/^https?:/.test(url)) throw new Error('The URL must begin with http:// or https://.');
    isOpen = true;
  },

  async close() {
    if (!isOpen) throw new Error('No browser is open.');
    isOpen = false;
    window.phone.emit('InAppBrowser', 'browserClosed');
  },
} satisfies Partial<InAppBrowserPlugin>;
