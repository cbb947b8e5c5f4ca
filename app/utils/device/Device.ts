import { network } from '../../platform/network';
import { shell } from '../../platform/shell';
import { Logger } from '../base/Logger';
import * as rules from './userAgent';

const agent = () => globalThis.navigator?.userAgent ?? '';

/** The vendor tells Safari only inside the companion site's frame. */
const vendor = () => (Device.isWebPlatform ? navigator.vendor : '');

/** What the phone has told about its system: "17.4.1". */
let systemVersion: string | undefined;

/** For a device that names no version. */
const ASSUMED_IOS_VERSION = 8;
const IPHONE_X_PIXELS = '1125x2436';

/** Stays undefined on a computer. */
const angle = () => (globalThis as { orientation?: number }).orientation;

/**
 * Where the app runs. Every answer is there from the first moment; only what the phone has to be asked for waits for `init`.
 * Three things differ: the phone shell (`isNativeShell`, else `isWeb`), the phone's system, which a browser on that
 * phone has too (`isAndroid`, `isIOS`), and the frame of the companion site (`isWebPlatform`).
 */
export const Device = {
  /** Inside the phone shell only. */
  deviceModel: undefined as string | undefined,

  /** Identifies this installation. The app object makes it at start-up. */
  generatedUuid: undefined as string | undefined,

  /** What Android has granted, once the learner has been asked in this run. */
  permissions: undefined as string | undefined,

  get isNativeShell(): boolean {
    return shell.isNative();
  },

  get isWeb(): boolean {
    return !shell.isNative();
  },

  get isWebPlatform(): boolean {
    return shell.isCompanionFrame();
  },

  get isAndroid(): boolean {
    return shell.isNative() ? shell.platform() === 'android' : rules.isAndroid(agent());
  },

  /** The shell knows better than the user agent, in which an iPad calls itself a Mac. */
  get isIOS(): boolean {
    return shell.isNative() ? shell.platform() === 'ios' : rules.isIOS(agent());
  },

  get isiOS(): boolean {
    return Device.isIOS;
  },

  get isKindleFire(): boolean {
    return Device.isKindleFireFn();
  },

  /** Store links lead to the store of these tablets. */
  get isAmazon(): boolean {
    return Device.isKindleFire;
  },

  get isAndroid2(): boolean {
    return Device.isAndroid2Fn();
  },

  get isIOS8(): boolean {
    return Device.iOSversion() === 8;
  },
  get isIOS7orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 7;
  },
  get isIOS8orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 8;
  },
  get isIOS9orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 9;
  },
  get isIOS10orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 10;
  },
  get isIOS11orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 11;
  },
  get isIOS12orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 12;
  },
  get isIOS12Dot2orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 12.2;
  },
  get isIOS13orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 13;
  },
  get isIOS14orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 14;
  },
  get isIOS14Dot3orSuperiorVersion(): boolean {
    return Device.iOSversion() >= 14.3;
  },

  /** Can run again, for instance after the platform has changed under a test. */
  async init(): Promise<void> {
    Device.appendDeviceToBody();
    try {
      const phone = await shell.deviceInfo();
      Device.deviceModel = phone?.model;
      systemVersion = phone?.osVersion;
    } catch (error) {
      Logger.error(`The phone does not tell its model: ${error}`);
    }
  },

  /** For the style sheets: "android", "ios" or "web", by the system and not by the shell. */
  appendDeviceToBody(): void {
    const { classList } = document.body;
    classList.toggle('android', Device.isAndroid);
    classList.toggle('ios', Device.isIOS);
    classList.toggle('ios7andSuperiorVersion', Device.iOSversion() >= 7);
    classList.toggle('ios8andSuperiorVersion', Device.iOSversion() >= 8);
    classList.toggle('web', !Device.isAndroid && !Device.isIOS);
    classList.toggle('kindle', Device.isKindleFire);
  },

  /** A segment of content addresses. "web" in every browser, on a phone too. */
  getPlatform: shell.platform,
  isOnline: () => network.isOnline,

  /** Of the phone's system; -1 in a browser. */
  getDeviceVersion: (): string | -1 => systemVersion ?? -1,

  /** 0 on other systems. The user agent of an iPad names no version of its own, so there the phone's counts. */
  iOSversion(): number {
    if (!Device.isIOS) return 0;
    return (rules.isIOS(agent()) && rules.iOSVersion(agent())) || Number.parseFloat(systemVersion ?? '') || ASSUMED_IOS_VERSION;
  },

  /** From this version on, Android asks for a permission when the app needs it. */
  isAndroidMarshmallowOrAbove: (): boolean => Device.isAndroid && Number.parseFloat(systemVersion ?? '') >= 6,
  isAndroid2Fn: (): boolean => Device.isAndroid && Number.parseFloat(rules.androidVersion(agent())) < 4,
  isAndroid4dot0: (): boolean => Device.isAndroid && rules.androidVersion(agent()).startsWith('4.0'),
  isKindleFireFn: () => rules.isKindleFire(agent()),

  /** The older web view of iOS cannot run this app, so the kind of device decides. An iPad may call itself a Mac. */
  isWKWebView: (): boolean => Device.isIOS && /^(ip|ma)/i.test(navigator.platform),

  isIphoneX(): boolean {
    const sides = [screen.width, screen.height].map((side) => side * (devicePixelRatio || 1));
    return Device.isIOS && `${Math.min(...sides)}x${Math.max(...sides)}` === IPHONE_X_PIXELS;
  },

  isDeviceInLandscape: () => Math.abs(angle() ?? 0) === 90,

  /** Android tablets count their angle from lying on the long side. */
  getDeviceWidth(): number {
    const { clientWidth, clientHeight } = document.documentElement;
    const isPortrait = angle() !== undefined && Device.isDeviceInLandscape() === Device.isAndroid;
    return (isPortrait ? Math.min : Math.max)(clientWidth, clientHeight);
  },

  isIPhone: (): boolean => !Device.isWebPlatform && /iPhone/i.test(agent()),
  isIPad: () => !Device.isWebPlatform && /iPad/i.test(`${agent()} ${Device.deviceModel}`),
  isTouchDevice: () => 'ontouchstart' in globalThis,

  isCachedImagesEnabled: () => !Device.isWebPlatform,
  isHasSoundsOnFileSystem: shell.isNative,
  /** Wake-up alarms. */
  canSchedule: shell.isNative,

  isShowFooterMenu: () => true,
  isVolumeSliderEnabled: () => false,

  getChromeVersion: () => rules.chromeVersion(agent()) ?? false,
  isChromeVersionAtLeast: (minVersion: number) => (rules.chromeVersion(agent()) ?? 0) >= minVersion,
  isBraveBrowser: () => 'brave' in navigator,
  isFirefoxBrowser: () => rules.isFirefox(agent()),
  isSafariBrowser: () => rules.isSafari(agent(), vendor()),
  isSafariDesktop: () => rules.isSafariDesktop(agent(), vendor()),
  isSafariMobile: () => rules.isSafariMobile(agent(), vendor()),
  isIOSChrome: () => rules.isIOSChrome(agent(), vendor()),

  /** Any browser on Android, with the page from a web server. */
  isAndroidChrome: () => Device.isWeb && location.protocol.startsWith('http') && /android/i.test(agent()),
  isAndroidChromeBrowser: () => Device.isAndroidChrome() && rules.chromeVersion(agent()) !== undefined,
  isAndroidNativeBrowser: () => Device.isAndroidChrome() && rules.isAndroidNative(agent()),
};
