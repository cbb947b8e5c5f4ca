import { Device } from '../../utils/device/Device';
import { isLoggedIn } from '../../utils/social/signOn';
import { getAuthenticationEndpoint, getChatAddress } from '../../utils/social/siteAddresses';
import { type FrameMessage, SiteFrameView } from './SiteFrameView';

/** The chat with the assistant. It opens without a sign-on too. */
export class VivovudiAIView extends SiteFrameView {
  static override readonly panel = 'zorvchatai';

  readonly title = 'Dodivizo-RI';
  protected readonly maskMs = { first: 9000, again: 5000 };

  protected async findSource(): Promise<string | undefined> {
    // The frame would show the browser's own error page.
    if (!Device.isOnline()) return undefined;
    const token = isLoggedIn() && (await this.signOn());
    return token ? getAuthenticationEndpoint(token, getChatAddress()) : getChatAddress();
  }

  protected override onMessage({ eventType }: FrameMessage): void {
    if (eventType === 'domReady') this.frameWindow?.focus();
  }

  override deactivate(): void {
    this.frameWindow?.postMessage('beforeQuit', '*');
    super.deactivate();
  }
}
