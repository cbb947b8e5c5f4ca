import type { SplashScreenPlugin } from '@capacitor/splash-screen';
import { phonePlugin } from './phonePlugin';

const plugin = phonePlugin<SplashScreenPlugin>('SplashScreen');

/** The picture with which the phone covers the app while it starts. */
export const splashScreen = {
  isAvailable: plugin.isAvailable,

  /** It stays until `hide`, also over a reload of the page. */
  show: (): Promise<void> => plugin.show({ autoHide: false }),

  /** Where there is none, nothing is left to do. */
  async hide(): Promise<void> {
    if (plugin.isAvailable()) await plugin.hide();
  },
};
