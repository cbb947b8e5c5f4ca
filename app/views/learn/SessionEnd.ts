import { sessionEndTemplate } from '../../../templates/learn/sessionEndTemplate';
import { hashHistory } from '../../platform/hashHistory';
import { animationEnd } from '../../platform/panels';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { DBDAOStats } from '../../utils/database/DBDAOStats';
import { DynValues } from '../../utils/database/DynValues';
import { Device } from '../../utils/device/Device';
import type { Curve } from '../../utils/learning/progressCurves';
import { Statistics } from '../../utils/learning/Statistics';
import { STR } from '../../utils/localization/STR';
import { DAOProxy } from '../../utils/placeholders/DAOProxy';
import { Leaderboards } from '../../utils/social/Leaderboards';
import { SoundManager } from '../../utils/sound/SoundManager';
import { UserParams } from '../../utils/variables/UserParams';
import { AppView } from '../shell/AppView';
import type { Bonus } from './bonus';
import { chatInvitation } from './chatInvitation';
import { endSession } from './endSession';
import type { LearnFace } from './LearnFace';
import type { LearnView } from './LearnView';

type Result = {
  messageHtml: string;
  known: number;
  mature: number;
  /** Days that the streak will have after tomorrow's practice. */
  nextStreak: number;
  /** Shown when there is no bonus. */
  progress?: { known: Curve; mature: Curve };
  /** A review takes a limited number of cards, and there are more to do. */
  isMoreDue: boolean;
};

/** A game service may fail without a word. Who taps more often than this has not seen the scoreboards. */
const LEADERBOARD_TRIES = 3;

/** The end of a learning session or of a review: what it has brought, and what comes next. */
export class SessionEnd implements LearnFace {
  readonly isReview: boolean;
  /** Undefined while the session is being saved. */
  result?: Result;
  bonus?: Bonus;
  isContinuing = false;

  #isEnded = false;
  #isShown = false;
  #leaderboardTaps = 0;
  #takeInvitationBack?: () => void;

  constructor(readonly view: LearnView) {
    this.isReview = view.options.step === CONST.MODE_REVIEW;
  }

  async prepare(): Promise<void> {
    this.refresh();
    // A reload, a return after the screen was dropped, or another try to load the results ends no session.
    const isNew = hashHistory.isLedByApp() && !this.#isEnded;
    this.#isEnded = true;
    // The cards of the kept stack are learned now.
    if (!this.isReview) AppView.reloadPage('learningStack');
    if (isNew) this.bonus = await endSession(this.isReview);
    this.result = await this.#load();
    if (!this.#isShown) return;
    this.refresh();
    if (isNew) this.#takeInvitationBack = chatInvitation.plan();
    if (this.bonus) await this.#presentBonus(this.bonus);
  }

  refresh(): void {
    this.#isShown = true;
    this.isContinuing = false;
    this.view.renderHeader({ title: STR.End });
    this.#draw();
  }

  leave(): void {
    this.#isShown = false;
    this.#takeInvitationBack?.();
    this.#takeInvitationBack = undefined;
  }

  async continueReviewing(): Promise<void> {
    this.isContinuing = true;
    this.#draw();
    await DynValues.resetReviewLimit();
    ZORV.trigger('gotoURL', 'learn/review');
  }

  openLeaderboards(): void {
    if (++this.#leaderboardTaps > LEADERBOARD_TRIES) Leaderboards.showErrorMessage();
    else void Leaderboards.setupGameCenter(true);
  }

  #draw(): void {
    this.view.draw(sessionEndTemplate(this));
  }

  async #load(): Promise<Result> {
    const text = this.isReview ? STR.EndReviewMsgSupporter : STR.endLearnProgressMsg;
    return {
      messageHtml: await DAOProxy.replaceHTMLByValuePromise(text),
      known: await DynValues.getNumberOfCardsKnown(),
      mature: await DBDAOStats.get_nbCardMature(),
      nextStreak: await Statistics.getNextLearningStreak(),
      progress: this.bonus ? undefined : await Statistics.getProgress(),
      isMoreDue: this.isReview && (await DynValues.getNumberOfCardsToReview()) > 0,
    };
  }

  async #presentBonus({ link, isMandatory }: Bonus): Promise<void> {
    // Browsers on Android play nothing without a tap.
    if (UserParams.areSoundEffectsEnabled() && !Device.isAndroidChrome()) SoundManager.playUISound('bonusunlocked.mp3');
    if (!isMandatory) return;
    await animationEnd(this.view.el.querySelector('#end-bonuslink')!);
    if (this.#isShown) ZORV.trigger('gotoURL', link);
  }
}
