import type { AppLauncherPlugin } from '@capacitor/app-launcher';
import { phonePlugin } from './phonePlugin';

const plugin = phonePlugin<AppLauncherPlugin>('AppLauncher');

/** The other apps on the phone. A browser does not tell of them. */
export const otherApps = {
  isAvailable: plugin.isAvailable,

  /**
   * By an address of its scheme on an iPhone, by its package name on Android; the shell has to declare those that it asks about.
   * False too when the phone does not tell, and in a browser.
   */
  async canOpen(schemeOrPackage: string): Promise<boolean> {
    const answer = await plugin.canOpenUrl({ url: schemeOrPackage }).catch(() => null);
    return answer?.value === true;
  },

  /** Answers whether an app took the address. */
  open: async (address: string): Promise<boolean> => (await plugin.openUrl({ url: address })).completed,
};
