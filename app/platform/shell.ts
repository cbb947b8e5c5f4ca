import { App, type AppInfo } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import { Device, type DeviceId, type DeviceInfo } from '@capacitor/device';
import { settings } from './settings';

declare global {
  /** Set by the companion site's page before the app starts in it. */
  var isWeb: boolean | undefined;
}

export type Platform = 'android' | 'ios' | 'web';

/** The phone shell around the page, if there is one. */
export const shell = {
  isNative: () => Capacitor.isNativePlatform(),

  isCompanionFrame: (): boolean => settings.isCompanionBuild || globalThis.isWeb === true,

  /** "web" in every browser, on a phone too. */
  platform: () => Capacitor.getPlatform() as Platform,

  /** Model, system and identifier of the phone; null in a browser. */
  async deviceInfo(): Promise<(DeviceInfo & DeviceId) | null> {
    if (!shell.isNative()) return null;
    const [info, id] = await Promise.all([Device.getInfo(), Device.getId()]);
    return { ...info, ...id };
  },

  /** Package, name and version of the installed app; null in a browser. */
  appInfo: async (): Promise<AppInfo | null> => (shell.isNative() ? App.getInfo() : null),
};

/** Android only: an iPhone leaves that to the learner. */
export const exitApp = (): Promise<void> => App.exitApp();
