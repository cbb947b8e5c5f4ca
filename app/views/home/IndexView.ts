import { homeTemplate } from '../../../templates/home/homeTemplate';
import { Logger } from '../../utils/base/Logger';
import { Util } from '../../utils/base/Util';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { DBDAOStats } from '../../utils/database/DBDAOStats';
import { DynValues } from '../../utils/database/DynValues';
import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { MediaQuery } from '../../utils/device/MediaQuery';
import { Statistics } from '../../utils/learning/Statistics';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { Tutorial } from '../../utils/social/Tutorial';
import { planReminders } from '../commons/planReminders';
import { AppView } from '../shell/AppView';
import { checkIfShowTooltipHelp } from '../shell/courseChoice';
import { showSyncReminder } from '../shell/syncReminder';
import { View } from '../shell/View';
import { HourWatch } from './HourWatch';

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

/** Asked together, or each would wait anew behind what the start has to store. */
async function readFigures(): Promise<HomeFigures> {
  await ZORV.course.when();
  const [known, toReview, mature, streak] = await Promise.all([
    DynValues.getNumberOfCardsKnown(),
    DynValues.getNumberOfCardsToReview(),
    DBDAOStats.get_nbCardMature(),
    Statistics.getCurrentLearningStreak(),
  ]);
  return { known, toReview, mature, streak, isDayDone: DBDAOStats.hasDailyStreakStats() };
}

/** Who has an account has accepted the terms. */
function resumeFacebookLogging(): void {
  if (!Device.isNativeShell || !DynSTR.get_UserEmail() || LocalParams.getParam(CONST.PARAM_DONE_FACEBOOK_GDPR_COMPLIANCE)) return;
  void import('../../utils/account/FacebookAccount').then(({ FacebookAccount }) => FacebookAccount.enableAutoLogsAppEvents());
}

/** Home: what is worth doing now, and how far the learner has come. The first screen, on show before the database is open. */
export class IndexView extends View {
  static override readonly panel = 'index';

  /** Undefined while the database opens. */
  figures?: HomeFigures;
  hasFailed = false;
  /** Home is kept behind other screens, where its video would play on. */
  isLeft = false;
  /** Home and the menus have come with their figures. */
  #filled?: Promise<void>;
  /** Home follows the new counts. */
  readonly #hours = new HourWatch(() => void DynValues.refreshValues());

  async prepare(): Promise<void> {
    this.listenTo(DynValues, 'nbCardKnownAndReviewUpdated', () => void this.#update());
    this.#followTime();
    this.listenTo(ZORV, 'sync_reminder', () => this.#isOnShow() && void showSyncReminder());
    this.listenTo(Localization, 'STRChanged', () => this.#draw());
    this.listenTo(Localization, 'APPChangeRefreshPageTitle', () => this.#awaitOtherCourse());
    this.listenTo(MediaQuery, 'resize', () => this.#fitText());
    this.#draw();
    this.#filled = this.#update();
    await this.#filled;
  }

  override deactivate(): void {
    this.isLeft = true;
    this.draw(homeTemplate(this));
  }

  override partialRefresh(): void {
    this.isLeft = false;
    this.#draw();
    void this.#update();
  }

  /** One tip a visit: a second would take the place of the first before it is read. */
  override async onAnimationEnd(): Promise<void> {
    await ZORV.course.when();
    const isBeginner = !Tutorial.isTooltipDisplayed('#index_first_use') && !(await DynValues.getNumberOfCardsKnown());
    await this.#filled;
    if (!this.#isOnShow()) return;
    if (isBeginner) showFirstUseTip();
    else checkIfShowTooltipHelp();
  }

  /** A count that failed is kept as 0, so all are taken anew. Home follows, as it does every new count. */
  readonly retry = (): void => void DynValues.refreshValues();

  #isOnShow = (): boolean => AppView.currentView === this;

  /** Cards come due, and days go by, while home is in view and while the app waits in the background. */
  #followTime(): void {
    this.on('showing', () => this.#hours.start());
    this.on('quit', () => this.#hours.stop());
    this.listenTo(ZORV, 'app-paused', () => this.#hours.stop());
    this.listenTo(ZORV, 'app-resumed', () => {
      if (this.#isOnShow()) this.#hours.start();
      void this.#update();
    });
  }

  /** The new counts are on their way. */
  #awaitOtherCourse(): void {
    this.figures = undefined;
    this.#draw();
  }

  async #update(): Promise<void> {
    try {
      this.figures = await readFigures();
      this.hasFailed = false;
    } catch (error) {
      Logger.error(`The figures of the home screen could not be read: ${error}`);
      this.hasFailed = true;
    }
    this.#draw();
    if (this.figures && !this.hasFailed) this.#announce(this.figures);
  }

  /** Whatever waits for the start of the app to be over listens to this. */
  #announce({ known, toReview }: HomeFigures): void {
    ZORV.trigger('indexRenderUpdateMessage');
    void planReminders(known > 0 || toReview > 0);
    resumeFacebookLogging();
  }

  #draw(): void {
    this.#drawHeader();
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

/** Shows where learning begins. On a phone it stands on home itself: above the tabs it would cover the figures. */
function showFirstUseTip(): void {
  const target = '#sideitem_learn, #index .btn-main';
  Tutorial.prepareFirstUseTooltip({ target, content: STR.tooltipStartLearning, placement: 'right' });
  Tutorial.cleanAndDisplayTooltip('#index');
}
