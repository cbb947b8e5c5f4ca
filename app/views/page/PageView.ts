import { html } from 'lit-html';
import { pageViewTemplate } from '../../../templates/page/pageViewTemplate';
import { Page } from '../../models/Page';
import { hashHistory } from '../../platform/hashHistory';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import type { StoredCard } from '../../utils/database/cardClass';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { Analytics } from '../../utils/native/Analytics';
import { DAOProxy } from '../../utils/placeholders/DAOProxy';
import { SoundManager } from '../../utils/sound/SoundManager';
import { CardRows } from '../commons/CardRows';
import { AppView } from '../shell/AppView';
import { DialogBox } from '../shell/DialogBox';
import { View } from '../shell/View';
import { askForStoreReview } from './askForStoreReview';

type PageEvents = {
  /** The learner steps to the page before or after this one. */
  changePage: { href: string };
};

/** How far down each text the learner was, by the page's id. */
const places = new Map<string, number>();

/** Buttons of services that the app does not have yet. They say so. */
const NOT_THERE_YET = '.btn-contact, .btn-resettutorial, .btn-showLeaderBoard, .btn-subscribeml, .certificate_field .btn';

/** Bonus pages that ask the learner for a favour, with the action and the label under which their showing is counted. */
const countedPages: Record<number, [action: string, label: string]> = {
  131678: ['subscribeML', 'displayBonus'],
  815257: ['happyOrNot', 'displayBonus'],
  131671: ['reviewApp', 'displayBonus1'],
  155000: ['fbLike', 'displayBonus'],
};

/** So many taps on the logo of the information page lead to the update of the content: a way in that the support can name. */
const LOGO_TAPS = 10;

/** A text of the course: a lesson, a help page, a bonus. */
export class PageView extends View<{ pageId: string }, PageEvents> {
  static override readonly panel = 'page';

  /** Undefined while it loads, null when there is none. */
  page?: Page | null;
  previousPage: StoredCard | null = null;
  nextPage: StoredCard | null = null;
  readonly #cardRows = new CardRows();
  #logoTaps = 0;
  /** Shows what there is by then: that it loads, or the text without the values that are still to come. */
  #slow?: ReturnType<typeof setTimeout>;

  async prepare(): Promise<void> {
    const place = hashHistory.isLedByApp() ? 0 : places.get(this.options.pageId);
    this.#countShowing();
    this.renderHeader({});
    this.draw(html``);
    this.#slow = setTimeout(() => this.#render(), CONST.MIN_PAGE_LOAD_SPINNER);
    await this.#load().finally(() => clearTimeout(this.#slow));
    // The learner may have gone on while it loaded.
    if (AppView.currentView !== this) return;
    this.#render();
    this.el.scrollTop = place ?? 0;
    if (this.page?.isBonusPage()) void askForStoreReview();
    await this.#cardRows.load(this.el);
  }

  override deactivate(): void {
    SoundManager.stopCurrentSound();
    clearTimeout(this.#slow);
    places.set(this.options.pageId, this.el.scrollTop);
  }

  /** Editions of a client name it on the information page. */
  get isBranded(): boolean {
    return this.#isInfoPage() && Localization.isBrandingApp();
  }

  #isInfoPage = (): boolean => Number(this.options.pageId) === CONST.INFO_PAGE;

  #countShowing(): void {
    const counted = countedPages[Number(this.options.pageId)];
    if (counted) Analytics.trackEvent('marketing', ...counted, 1);
  }

  async #load(): Promise<void> {
    this.page = await Page.load(this.options.pageId);
    if (!this.page) return;
    await this.page.fill();
    [this.previousPage, this.nextPage] = await Promise.all([this.page.getPreviousPage(), this.page.getNextPage()]);
  }

  #render(): void {
    this.renderHeader({ title: this.page?.title });
    this.draw(pageViewTemplate(this));
  }

  /** The text is markup of the course, so its buttons say by their class what they do. */
  readonly onTap = ({ target }: Event): void => {
    const button = (target as Element).closest('button');
    if (button?.matches('.cardlist-btn-playsound')) this.#cardRows.playSound(button);
    if (button?.matches('.cardlist-element-state')) void this.#cardRows.changeState(button, this.#cardMode());
    if (button?.matches('.btn-remindmelater')) void this.remindMeLater();
    if (button?.matches(NOT_THERE_YET)) void DialogBox.show({ message: STR.featureNotThereYet });
    if (this.#isInfoPage() && (target as Element).closest('.zorv_logo')) this.#countLogoTap();
  };

  #countLogoTap(): void {
    if (++this.#logoTaps % LOGO_TAPS === 0) ZORV.trigger('gotoURL', 'config/update');
  }

  /** In a lesson, whose cards are learned from its own button, a card under review can be set aside too. */
  #cardMode() {
    const isLesson = this.el.querySelector(`.btn-blue[href^="#learn/stack/${CONST.COMMON_CLASSES_CARDS_IN_PAGE.LEARN_PAGE_CARDS}/"]`);
    return isLesson ? CONST.CARD_MODE_DETAILS : undefined;
  }

  /** The bonus will be offered again. */
  async remindMeLater(): Promise<void> {
    await DAOProxy.deleteCardStat(this.options.pageId);
    await DialogBox.show({ message: STR.SeeBonusAgain });
    hashHistory.back();
  }
}
