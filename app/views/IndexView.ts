import { homeTemplate } from '../../templates/home/homeTemplate';
import { CONST } from '../utils/Constants';
import { DynSTR } from '../utils/DynSTR';
import { DBDAOStats } from '../utils/database/DBDAOStats';
import { DynValues } from '../utils/database/DynValues';
import { Localization } from '../utils/Localization';
import { MediaQuery } from '../utils/MediaQuery';
import { STR } from '../utils/STR';
import { Statistics } from '../utils/Statistics';
import { Util } from '../utils/Util';
import { ZORV } from '../utils/ZORV';
import { AppView } from './AppView';
import { View } from './View';

export type HomeFigures = {
  known: number;
  toReview: number;
  mature: number;
  /** Days. */
  streak: number;
  /** The learner has finished a session today or yesterday. */
  isDayDone: boolean;
};

/** Links in the texts of the course, by their class. */
const links = {
  'home-add-card': 'card/new/userCat_800',
  'home-goto-dialog': 'dialog',
  'home-goto-handsfree': 'road',
  'home-gotohelp-review': 'page/1646875',
};

/** Editions of a client name the course's variant too. */
const courseName = () =>
  Localization.LOCALIZED.B2B ? DynSTR.getOriginalLongLanguageNameWithTypeVersion() : DynSTR.getOriginalLongLanguageName();

/** Home: what is worth doing now, and how far the learner has come. The first screen, on show before the database is open. */
export class IndexView extends View {
  static override readonly panel = 'index';

  /** Undefined while the database opens. */
  figures?: HomeFigures;

  async prepare(): Promise<void> {
    this.listenTo(DynValues, 'nbCardKnownAndReviewUpdated', () => void this.#update());
    this.listenTo(Localization, 'STRChanged', () => this.#draw());
    this.listenTo(MediaQuery, 'resize', () => this.#fitText());
    this.#draw();
    await this.#update();
  }

  override partialRefresh(): void {
    this.#draw();
    void this.#update();
  }

  /** The counts wait for the database. */
  async #update(): Promise<void> {
    const known = await DynValues.getNumberOfCardsKnown();
    const toReview = await DynValues.getNumberOfCardsToReview();
    const mature = await DBDAOStats.get_nbCardMature();
    const streak = await Statistics.getCurrentLearningStreak();
    this.figures = { known, toReview, mature, streak, isDayDone: DBDAOStats.hasDailyStreakStats() };
    this.#draw();
    ZORV.trigger('indexRenderUpdateMessage');
  }

  #draw(): void {
    // Kept in the background, it must not write into the header of another screen.
    if (AppView.currentView === this) this.#drawHeader();
    this.draw(homeTemplate(this));
    // The panel has no height before it is on show.
    requestAnimationFrame(() => this.#fitText());
  }

  #drawHeader(): void {
    if (this.figures) this.renderHeader({ left: 'none', title: courseName(), helpId: CONST.HELP_OVERVIEW_PAGE });
    else this.renderHeader({ left: 'none', title: STR.AppName });
  }

  /** On small screens the text becomes smaller, so that the figures under it can be seen. */
  #fitText(): void {
    const container = this.el.querySelector<HTMLElement>('.indexContainer');
    if (!container) return;
    container.style.fontSize = '';
    Util.dynamicFontSize(container, { textContainer: this.el.querySelector('#indexContent')!, tries: 8, squeezeFactor: 0.04 });
  }

  readonly followLink = (tap: Event): void => {
    const link = (tap.target as Element).closest('a');
    const found = Object.entries(links).find(([name]) => link?.classList.contains(name));
    if (!found) return;
    tap.preventDefault();
    ZORV.trigger('gotoURL', found[1]);
  };
}
