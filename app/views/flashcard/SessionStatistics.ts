import { clock } from '../../platform/clock';
import { CONST } from '../../utils/constants/Constants';
import { DBDAOStats } from '../../utils/database/DBDAOStats';
import { Device } from '../../utils/device/Device';
import { Session } from '../../utils/learning/Session';
import { Statistics } from '../../utils/learning/Statistics';
import { Leaderboards } from '../../utils/social/Leaderboards';
import { CachedVariable } from '../../utils/variables/CachedVariable';

/** In a browser, which may be closed at any moment, a list of that length is worth a save after each card. */
const LONG_LIST = 5;

/** The day's figures for graded answers. They are written on the way, since many learners never reach the end of a session. */
export class SessionStatistics {
  /** All cards passed in the review. */
  #score = 0;
  #isSaved = false;
  readonly #savesEach: boolean;

  constructor(
    private readonly isReview: boolean,
    numberOfCards: number,
  ) {
    this.#savesEach = Device.isWebPlatform || (Device.isWeb && numberOfCards >= LONG_LIST);
  }

  /** At once, so that the last card is there when the session ends. */
  cardPassed(): void {
    if (!this.isReview) return;
    Session.addReviewedCard();
    this.#score++;
  }

  /** Follows each passed card, once it is stored. */
  async saveOnTheWay(): Promise<void> {
    if (this.#isSaved && !this.#savesEach) return;
    this.#isSaved = true;
    await (this.isReview ? Session.saveReviewedCards() : DBDAOStats.saveCardsUserStats());
    await CachedVariable.set(CONST.VARIABLE_COMPLETED_DAILY_STREAK, clock.now());
    // In the companion site's frame a sync follows each answer anyway.
    if (!Device.isWebPlatform) void Session.saveSessionData();
  }

  /** The session ends or is left. */
  async saveRest(): Promise<void> {
    if (!(await Session.saveReviewedCards())) return;
    if (Leaderboards.isGameServicesAvailableAndEnabled() && (await Leaderboards.isLoggedIn()))
      Leaderboards.submitScoreWeeklyLeaderboardCardsReviewed(await Statistics.getWeeklyNumberOfCardsReviewed());
    void Session.saveSessionData();
  }

  /** Only a review that was brought to its end counts for the scoreboard of all time. */
  submitScore(): void {
    if (this.#score && Leaderboards.isGameServicesAvailableAndEnabled())
      void Leaderboards.updateLeaderboardScore(Leaderboards.leaderboardCardsReviewed, this.#score);
  }
}
