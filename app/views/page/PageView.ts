import { html } from 'lit-html';
import { pageViewTemplate } from '../../../templates/page/pageViewTemplate';
import { failedTemplate } from '../../../templates/shell/failedTemplate';
import { Page } from '../../models/Page';
import { hashHistory } from '../../platform/hashHistory';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import type { StoredCard } from '../../utils/database/cardClass';
import { Localization } from '../../utils/localization/Localization';
import { Analytics } from '../../utils/native/Analytics';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { AppView } from '../shell/AppView';
import { adaptToDevice } from './adaptToDevice';
import { askForStoreReview } from './askForStoreReview';
import { giveUpLater } from './giveUp';
import { TextView } from './TextView';

type PageEvents = {
  /** The learner steps to the page before or after this one. */
  changePage: { href: string };
};

/** How far down each text the learner was, by the page's id. */
const places = new Map<string, number>();

/** Bonus pages that ask the learner for a favour, with the action and the label under which their showing is counted. */
const countedPages: Record<number, [action: string, label: string]> = {
  131678: ['subscribeML', 'displayBonus'],
  815257: ['happyOrNot', 'displayBonus'],
  131671: ['reviewApp', 'displayBonus1'],
  155000: ['fbLike', 'displayBonus'],
};

/** So many taps on the logo of the information page lead to the update of the content: a way in that the support can name. */
const LOGO_TAPS = 10;

/** The forms in texts are fieldsets, which no browser sends by itself. */
const sendForm = ({ target }: Event) => (target as Element).closest('fieldset')?.querySelector('button')?.click();

/** A text of the course: a lesson, a help page, a bonus. */
export class PageView extends TextView<{ pageId: string }, PageEvents> {
  static override readonly panel = 'page';

  override readonly pageId = this.options.pageId;
  /** Undefined while it loads, null when there is none. */
  page?: Page | null;
  previousPage: StoredCard | null = null;
  nextPage: StoredCard | null = null;
  #logoTaps = 0;
  /** Shows what there is by then: that it loads, or the text without the values that are still to come. */
  #slow?: ReturnType<typeof setTimeout>;
  #cancelGiveUp?: () => void;

  async prepare(): Promise<void> {
    const place = hashHistory.isLedByApp() ? 0 : places.get(this.pageId);
    this.#countShowing();
    this.renderHeader({});
    this.bindKeys({ 'field:Enter': sendForm });
    this.draw(html``);
    this.#slow = setTimeout(() => this.#showSlowness(), CONST.MIN_PAGE_LOAD_SPINNER);
    await this.#load().finally(() => this.#stopWaiting());
    // The learner may have gone on while it loaded.
    if (AppView.currentView !== this) return;
    this.#render();
    this.el.scrollTop = place ?? 0;
    if (this.page?.isBonusPage()) void askForStoreReview();
    await this.cardRows.load(this.el);
  }

  override deactivate(): void {
    super.deactivate();
    this.#stopWaiting();
    places.set(this.pageId, this.el.scrollTop);
  }

  /** Editions of a client name it on the information page. */
  get isBranded(): boolean {
    return this.#isInfoPage() && Localization.isBrandingApp();
  }

  #isInfoPage = (): boolean => Number(this.pageId) === CONST.INFO_PAGE;

  #countShowing(): void {
    const counted = countedPages[Number(this.pageId)];
    if (counted) Analytics.trackEvent('marketing', ...counted, 1);
  }

  async #load(): Promise<void> {
    this.page = await Page.load(this.pageId);
    if (!this.page) return;
    if (this.#cancelGiveUp) this.#showSlowness();
    await this.page.fill();
    [this.previousPage, this.nextPage] = await Promise.all([this.page.getPreviousPage(), this.page.getNextPage()]);
  }

  #showSlowness(): void {
    this.#stopWaiting();
    this.#render();
    if (this.page === undefined)
      this.#cancelGiveUp = giveUpLater(`page/${this.pageId}`, () => this.draw(failedTemplate(() => location.reload())));
  }

  #stopWaiting(): void {
    clearTimeout(this.#slow);
    this.#cancelGiveUp?.();
    this.#cancelGiveUp = undefined;
  }

  #render(): void {
    this.renderHeader({ title: this.page?.title });
    this.draw(pageViewTemplate(this));
    adaptToDevice(this.el);
  }

  readonly onTextTap = (event: Event): void => {
    this.onTap(event);
    const isLogo = this.#isInfoPage() && (event.target as Element).closest('.zorv_logo');
    if (isLogo && ++this.#logoTaps % LOGO_TAPS === 0) ZORV.trigger('gotoURL', 'config/update');
  };

  /** The stars that the learner has given, 0 before that. */
  get rating(): number {
    return Number(CachedVariable.get(CONST.VARIABLE.RATE_CARD_PREFIX + this.pageId) ?? 0);
  }

  /** When the rating cannot be stored, the old one shows again. */
  async ratePage(stars: number): Promise<void> {
    await CachedVariable.set(CONST.VARIABLE.RATE_CARD_PREFIX + this.pageId, `${stars}`).finally(() => this.#render());
  }
}
