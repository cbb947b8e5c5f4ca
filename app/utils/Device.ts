import { network } from '../platform/network';
import { shell } from '../platform/shell';
import { Logger } from './Logger';
import * as rules from './userAgent';

declare global {
  /** Set by the companion site's page before the app starts in it. */
  var isWeb: boolean | undefined;
}

const agent = () => globalThis.navigator?.userAgent ?? '';

/** The vendor tells Safari only inside the companion site's frame. */
const vendor = () => (Device.isWebPlatform ? navigator.vendor : '');

/**
 * Where the app runs. Every answer is there from the first moment; only `deviceModel` waits for `init`.
 * Three things differ: the phone shell (`isNativeShell`, else `isWeb`), the phone's system, which a browser on that
 * phone has too (`isAndroid`, `isIOS`), and the frame of the companion site (`isWebPlatform`).
 */
export const Device = {
  /** Inside the phone shell only. */
  deviceModel: undefined as string | undefined,

  /** Identifies this installation. The app object makes it at start-up. */
  generatedUuid: undefined as string | undefined,

  get isNativeShell(): boolean {
    return shell.isNative();
  },

  get isWeb(): boolean {
    return !shell.isNative();
  },

  get isWebPlatform(): boolean {
    return globalThis.isWeb === true;
  },

  get isAndroid(): boolean {
    return shell.isNative() ? shell.platform() === 'android' : rules.isAndroid(agent());
  },

  /** The shell knows better than the user agent, in which an iPad calls itself a Mac. */
  get isIOS(): boolean {
    return shell.isNative() ? shell.platform() === 'ios' : rules.isIOS(agent());
  },

  get isKindleFire(): boolean {
    return rules.isKindleFire(agent());
  },

  /** Can run again, for instance after the platform has changed under a test. */
  async init(): Promise<void> {
    Device.appendDeviceToBody();
    try {
      Device.deviceModel = (await shell.deviceInfo())?.model;
    } catch (error) {
      Logger.error(`The phone does not tell its model: ${error}`);
    }
  },

  /** For the style sheets: "android", "ios" or "web", by the system and not by the shell. */
  appendDeviceToBody(): void {
    const { classList } = document.body;
    classList.toggle('android', Device.isAndroid);
    classList.toggle('ios', Device.isIOS);
    classList.toggle('web', !Device.isAndroid && !Device.isIOS);
    classList.toggle('kindle', Device.isKindleFire);
  },

  /** A segment of content addresses. "web" in every browser, on a phone too. */
  getPlatform: shell.platform,
  isOnline: () => network.isOnline,

  isIPad: () => !Device.isWebPlatform && /iPad/i.test(`${agent()} ${Device.deviceModel}`),
  isTouchDevice: () => 'ontouchstart' in globalThis,

  isCachedImagesEnabled: () => !Device.isWebPlatform,
  isHasSoundsOnFileSystem: shell.isNative,
  /** Wake-up alarms. */
  canSchedule: shell.isNative,

  isChromeVersionAtLeast: (minVersion: number) => (rules.chromeVersion(agent()) ?? 0) >= minVersion,
  isFirefoxBrowser: () => rules.isFirefox(agent()),
  isSafariDesktop: () => rules.isSafariDesktop(agent(), vendor()),
  isSafariMobile: () => rules.isSafariMobile(agent(), vendor()),
  isIOSChrome: () => rules.isIOSChrome(agent(), vendor()),

  /** Any browser on Android, with the page from a web server. */
  isAndroidChrome: () => Device.isWeb && location.protocol.startsWith('http') && /android/i.test(agent()),
  isAndroidNativeBrowser: () => Device.isAndroidChrome() && rules.isAndroidNative(agent()),
};
