import { siteFrameTemplate } from '../../../templates/companions/siteFrameTemplate';
import { isReachable } from '../../platform/isReachable';
import { origin, settings } from '../../platform/settings';
import { Logger } from '../../utils/base/Logger';
import { Device } from '../../utils/device/Device';
import { authorizeUser } from '../../utils/social/signOn';
import { ZorvwebUtils } from '../../utils/social/ZorvwebUtils';
import { LoadingMask } from '../commons/LoadingMask';
import { View } from '../shell/View';
import { askForMicrophone, navigateToInternalPage, offerToOpenOutside } from './frameRequests';

export type FrameMessage = { eventType?: unknown; route?: unknown; location?: unknown };

const NEXT_PAGE_MASK_MS = 7000;
const LONGEST_LOAD_MS = 15_000;
/** A frame that is removed at once does not get the message that it was just sent. */
const LAST_WORD_MS = 300;

/** A screen that is a page of the companion site in a frame: the sign-on, the frame's messages and the mask. */
export abstract class SiteFrameView extends View {
  abstract readonly title: string;
  /** How long the mask waits for the site's "domReady". */
  protected abstract readonly maskMs: { first: number; again: number };

  state: 'noSite' | 'waiting' | 'failed' | 'shown' | 'left' = 'waiting';
  /** The address of the frame, while there is one. */
  source?: string;
  readonly #mask = new LoadingMask();
  /** Aborted when the learner leaves. */
  #visit = new AbortController();
  #hasHeardSite = false;
  /** Runs until the frame has loaded or spoken. */
  #loadLimit?: ReturnType<typeof setTimeout>;

  /** Where the frame opens; undefined when it cannot. */
  protected abstract findSource(): Promise<string | undefined>;
  /** There is no frame to show. */
  protected onFailure?(): void;
  protected onMessage?(message: FrameMessage): void;

  prepare(): Promise<void> {
    return this.#open(this.maskMs.first);
  }

  override partialRefresh(): void {
    void this.#open(this.maskMs.again);
  }

  readonly retry = (): void => this.partialRefresh();

  /** A frame that has loaded without a word may hold the browser's own error page. */
  readonly onFrameLoad = async (): Promise<void> => {
    clearTimeout(this.#loadLimit);
    const { signal } = this.#visit;
    const isSilent = () => !this.#hasHeardSite && !signal.aborted;
    if (isSilent() && !(await isReachable(settings.companionHost)) && isSilent()) this.#fail();
  };

  /** Every way out comes by here, the browser's own back button too. */
  override deactivate(): void {
    const visit = this.#visit;
    visit.abort();
    this.#mask.hide();
    this.#show('left', this.source);
    // On an iPhone a hidden frame leaves parts of the app deaf.
    if (Device.isIOS) setTimeout(() => visit === this.#visit && this.#show('left'), LAST_WORD_MS);
  }

  /** A later view of this panel draws its own frame. */
  override onClose(): void {
    const frame = this.el.querySelector('iframe');
    setTimeout(() => frame?.remove(), LAST_WORD_MS);
  }

  protected get frameWindow(): Window | undefined {
    return this.el.querySelector('iframe')?.contentWindow ?? undefined;
  }

  /** Undefined when the site grants no token, or cannot be reached. */
  protected signOn(): Promise<string | undefined> {
    return authorizeUser().catch((error) => void Logger.debug(`The sign-on to the companion site failed: ${error.name}`));
  }

  async #open(maskMs: number): Promise<void> {
    this.renderHeader({ title: this.title });
    if (!ZorvwebUtils.hasSite()) return this.#show('noSite');
    this.#visit.abort();
    this.#visit = new AbortController();
    this.#hasHeardSite = false;
    const { signal } = this.#visit;
    addEventListener('message', (event) => this.#hear(event), { signal });
    this.#show('waiting');
    this.#mask.show(maskMs);
    const source = await this.findSource();
    if (signal.aborted) return;
    if (!source) return this.#fail();
    this.#show('shown', source);
    this.#mask.show(maskMs);
    this.#loadLimit = setTimeout(() => !signal.aborted && this.#fail(), LONGEST_LOAD_MS);
  }

  #fail(): void {
    this.#mask.hide();
    this.#show('failed');
    this.onFailure?.();
  }

  #show(state: this['state'], source?: string): void {
    this.state = state;
    this.source = source;
    this.draw(siteFrameTemplate(this));
  }

  #hear({ data, source, origin: sender }: MessageEvent<FrameMessage | null>): void {
    if (source !== this.frameWindow || sender !== new URL(settings.companionHost, origin).origin || !data?.eventType) return;
    this.#hasHeardSite = true;
    clearTimeout(this.#loadLimit);
    const link = typeof data.route === 'string' ? data.route : '';
    if (data.eventType === 'app') navigateToInternalPage(link);
    else if (data.eventType === 'normal') this.#mask.show(NEXT_PAGE_MASK_MS);
    else if (data.eventType === 'external') void offerToOpenOutside(link);
    else if (data.eventType === 'domReady') this.#mask.hide();
    else if (data.eventType === 'askForMicPermission') void askForMicrophone();
    this.onMessage?.(data);
  }
}
