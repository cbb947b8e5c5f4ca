import type { BrowserPageNavigationCompletedEventData, InAppBrowserPlugin, WebViewOptions } from '@capacitor/inappbrowser';
import { openOutside } from './openOutside';
import { phonePlugin } from './phonePlugin';

type Events = { browserPageNavigationCompleted: BrowserPageNavigationCompletedEventData; browserClosed: void };

const plugin = phonePlugin<InAppBrowserPlugin, Events>('InAppBrowser');

/** The native side wants every option. */
const look: Omit<WebViewOptions, 'closeButtonText'> = {
  showURL: false,
  showToolbar: true,
  toolbarPosition: 0, // top
  showNavigationButtons: true,
  leftToRight: false,
  clearCache: false,
  clearSessionCache: false,
  mediaPlaybackRequiresUserAction: false,
  android: { allowZoom: true, hardwareBack: true, pauseMedia: true },
  iOS: {
    viewStyle: 2, // the whole screen
    animationEffect: 2, // from below
    allowOverScroll: true,
    enableViewportScale: false,
    allowInLineMediaPlayback: true,
    surpressIncrementalRendering: false,
    allowsBackForwardNavigationGestures: true,
  },
};

/** A web page that covers the app until it is closed. */
export const inAppBrowser = {
  isAvailable: plugin.isAvailable,

  /** Where it is not available the page opens beside the app, which can then neither follow nor close it. */
  async open(address: string, closeButtonText: string): Promise<void> {
    if (plugin.isAvailable()) await plugin.openInWebView({ url: address, options: { ...look, closeButtonText } });
    else openOutside(address);
  },

  close: (): Promise<void> => plugin.close(),

  /** The page went on to another address. */
  onNavigate: (handler: (address: string) => void) => plugin.on('browserPageNavigationCompleted', ({ url }) => url && handler(url)),
  onClose: (handler: () => void) => plugin.on('browserClosed', handler),
};
