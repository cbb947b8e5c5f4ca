import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { STR } from '../../utils/localization/STR';
import { getAddressOf, getAuthenticationEndpoint } from '../../utils/social/siteAddresses';
import { DialogBox } from '../shell/DialogBox';
import { type FrameMessage, SiteFrameView } from './SiteFrameView';

/** The companion site, signed on to the learner's account. A change of language builds a new view, which starts at the site's front. */
export class ZorvWebView extends SiteFrameView {
  static override readonly panel = 'zorvweb';

  readonly title = STR.premiumCourses;
  protected readonly maskMs = { first: 7000, again: 3000 };
  /** Where the next visit opens. */
  #iframeLocation?: string;

  override partialRefresh(): void {
    this.#iframeLocation ??= CONST.ACADEMY_ZORVWEB_URL;
    super.partialRefresh();
  }

  protected async findSource(): Promise<string | undefined> {
    const token = await this.signOn();
    return token && getAuthenticationEndpoint(token, this.#iframeLocation);
  }

  protected override async onFailure(): Promise<void> {
    await DialogBox.show({ title: STR.thereIsAPb, message: STR.msgProblemLoadingPage });
    if (this.state === 'failed') ZORV.trigger('gotoURL', 'index');
  }

  protected override onMessage({ location }: FrameMessage): void {
    if (location && typeof location === 'string') this.#iframeLocation = getAddressOf(location);
  }
}
