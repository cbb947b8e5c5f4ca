import { Device } from '../../device/Device';

/** What the companion site is told when a browser cannot run the app in the site's frame: it then shows a page of its own. */
export type RejectionMessage = 'reject-browser' | 'reject_content';

export class BrowserRejection extends Error {
  override readonly message: RejectionMessage;
  /** The learner may have the phone's app, and can be asked to go on there before the site is told. */
  readonly offersApp: boolean;

  constructor(message: RejectionMessage, { offersApp = false, cause }: { offersApp?: boolean; cause?: unknown } = {}) {
    super(message, { cause });
    this.message = message;
    this.offersApp = offersApp;
  }
}

export function rejectUnsupportedBrowser(): void {
  if (!Device.isWebPlatform) return;
  if (Device.isAndroidNativeBrowser()) throw new BrowserRejection('reject-browser');
  if (Device.isSafariMobile() || Device.isIOSChrome()) throw new BrowserRejection('reject-browser', { offersApp: true });
}

/** The same error, or in the site's frame the rejection that it leads to. */
export function asRejection(error: unknown): unknown {
  if (!Device.isWebPlatform) return error;
  return new BrowserRejection(Device.isSafariDesktop() ? 'reject_content' : 'reject-browser', { cause: error });
}
