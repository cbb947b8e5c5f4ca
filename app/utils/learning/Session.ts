import type { Cards } from '../../models/Cards';
import { Emitter } from '../../platform/Emitter';
import { CONST } from '../constants/Constants';
import { DBDAO } from '../database/DBDAO';
import { DBDAOStats } from '../database/DBDAOStats';
import { DBSync, type SyncOutcome } from '../sync/DBSync';

export type NextAction = { caption: string; fn: () => void };

type SessionEvents = {
  syncingStatusChanged: boolean;
  'view-changed': void;
};

/** What lasts for the life of the running app and belongs to no screen. Nothing of it is stored. */
class AppSession extends Emitter<SessionEvents> {
  /** While the learner logs in, no sync starts by itself. */
  isLoggingIn = false;
  /** The learner has logged in during this run. */
  isLoggedIn = false;
  /** The start wizard hides the splash screen itself. */
  isKeepSplashScreen = false;
  /** From the learner's yes to another course until all that follows has ended. The switch itself is a part of that. */
  isLeavingCourse = false;
  isSwitchingBetweenApps = false;

  #viewId?: string;
  #nextActions: NextAction[] = [];
  #cardsToLearn?: Cards;
  #reviewSeconds = 0;
  #reviewedCards = 0;
  #isSyncing = false;
  /** The sync that begins when the running one has ended. */
  #nextSync?: Promise<SyncOutcome>;

  /** Id of the panel on show. */
  getCurrentView = () => this.#viewId;

  setCurrentView(panelId: string): void {
    if (panelId === this.#viewId) return;
    this.#viewId = panelId;
    this.trigger('view-changed');
  }

  /** Buttons that the next screen offers, if it asks for them; gone after the next navigation. */
  getNextActions = () => this.#nextActions;

  setNextActions(actions: NextAction[]): void {
    this.#nextActions = actions;
  }

  clearNextActions(): void {
    this.#nextActions = [];
  }

  /** The learning stack, which all learning steps share. Undefined until one was opened in this run. */
  getCardsToLearn = () => this.#cardsToLearn;

  setCardsToLearn(cards: Cards): void {
    this.#cardsToLearn = cards;
  }

  /** Card ids are the same in all courses, so nothing of one may stay for the next. */
  forgetCourse(): void {
    this.#cardsToLearn = undefined;
    this.#reviewSeconds = 0;
    this.#reviewedCards = 0;
  }

  isSyncingInBackground = () => this.#isSyncing;

  setIsSyncingInBackground(isSyncing: boolean): void {
    this.#isSyncing = isSyncing;
    this.trigger('syncingStatusChanged', isSyncing);
  }

  /** Thinking time of graded answers. It waits here for the next `saveStatReviewTime`. */
  addReviewTime(seconds: number): void {
    this.#reviewSeconds += seconds;
  }

  async saveStatReviewTime(): Promise<void> {
    const seconds = this.#reviewSeconds;
    this.#reviewSeconds = 0;
    try {
      await DBDAO.addUserStat(CONST.STAT_REVIEW_TIME, seconds);
    } catch (error) {
      this.addReviewTime(seconds);
      throw error;
    }
  }

  /** A card was passed in a review. It waits here for the next `saveReviewedCards`, which a course switch makes in time. */
  addReviewedCard(): void {
    this.#reviewedCards++;
  }

  /** Answers whether there were any. */
  async saveReviewedCards(): Promise<boolean> {
    const count = this.#reviewedCards;
    // First, so that whoever saves meanwhile does not count them again.
    this.#reviewedCards = 0;
    if (count) await DBDAOStats.updateReviewedCardsStats(count);
    return count > 0;
  }

  /** Syncs the learner's progress. While another sync runs the request is dropped, or with `shouldForce` waits for its turn. */
  async saveSessionData(shouldForce = false): Promise<SyncOutcome> {
    if (!shouldForce || !DBSync.syncing) return (await DBSync.syncNow()).outcome;
    this.#nextSync ??= DBSync.whenFree().then(() => {
      this.#nextSync = undefined;
      return this.saveSessionData(true);
    });
    return this.#nextSync;
  }
}

export const Session = new AppSession();
