import { App } from '@capacitor/app';

/** What the system does to the app. These listeners last as long as the page. */
export const lifecycle = {
  /** Another app or tab came in front, or the screen was locked. In a browser the plugin follows the page's visibility. */
  onPause: (handler: () => void): void => void App.addListener('pause', handler),
  onResume: (handler: () => void): void => void App.addListener('resume', handler),

  /** Android's own button. With a listener here, it no longer steps back by itself. */
  onBackButton: (handler: () => void): void => void App.addListener('backButton', handler),

  /** A link of another app brought this one to the front, or started it. */
  onOpenedByLink: (handler: (address: string) => void): void => void App.addListener('appUrlOpen', ({ url }) => handler(url)),
};
