import type { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { clock } from '../../platform/clock';
import { CONST } from '../../utils/constants/Constants';
import { DynValues } from '../../utils/database/DynValues';
import { Device } from '../../utils/device/Device';
import { Session } from '../../utils/learning/Session';
import { MAX_THINKING_SECONDS, SRS } from '../../utils/learning/SRS';
import type { StudyMode } from './Face';
import { prepareCardList } from './prepareCardList';
import { SessionStatistics } from './SessionStatistics';
import { StudyList } from './StudyList';
import { updateLastReviewDate } from './updateLastReviewDate';

/** Two frames: no learner notices that the card stays so long. */
const STORE_PATIENCE_MS = 33;

/** From the weakest answer to the best. */
export const GRADES = [CONST.ANSWER_REVIEW, CONST.ANSWER_HARD, CONST.ANSWER_OK, CONST.ANSWER_PERFECT] as const;
export type Grade = (typeof GRADES)[number];

/** One step of a lesson, or a review: which cards are asked, and what the answers do to them. It knows no screen. */
export class StudySession {
  /** With the cards that this step leaves out: other steps go on with them. */
  #lesson: Card[];
  readonly #list: StudyList<Card>;
  readonly #statistics: SessionStatistics;
  /** More cards are due than this review asks. */
  readonly hasMore: boolean;
  readonly #hadCards: boolean;
  #startMs = clock.now();

  private constructor(
    readonly mode: StudyMode,
    private readonly cards: Cards,
    ignoreSteps?: string,
    due = 0,
  ) {
    const asked = prepareCardList(cards.models, mode, ignoreSteps);
    this.#lesson = [...cards.models];
    this.#list = new StudyList(asked);
    this.#statistics = new SessionStatistics(this.#isReview, asked.length);
    this.hasMore = due > asked.length;
    this.#hadCards = asked.length > 0;
  }

  /** A review asks the cards that are due, all other steps those of the learning stack. */
  static async open(mode: StudyMode, ignoreSteps?: string): Promise<StudySession> {
    if (mode !== CONST.MODE_REVIEW) return new StudySession(mode, Session.getCardsToLearn() ?? new Cards(), ignoreSteps);
    const cards = new Cards();
    await cards.fetch(CONST.CARDS_FETCH_MODES.MODE_CARDS_TO_REVIEW);
    return new StudySession(mode, cards, ignoreSteps, await DynValues.getNumberOfCardsToReview());
  }

  get #isReview(): boolean {
    return this.mode === CONST.MODE_REVIEW;
  }

  /** There were cards to ask, and none is left. */
  get isDone(): boolean {
    return this.#hadCards && !this.currentCard;
  }

  /** Undefined when each card has been passed. */
  get currentCard(): Card | undefined {
    return this.#list.currentCard;
  }

  /** Comes after the current one, whatever the answer. */
  get nextCard(): Card | undefined {
    return this.#list.nextCard;
  }

  /** "12", or "50+" when more cards are due than one review asks. */
  get numberLeft(): string {
    return `${this.#list.cards.length}${this.hasMore ? '+' : ''}`;
  }

  /** Stores nothing: a card would be half learnt if the learner left before the last step. */
  train(isPassed: boolean): void {
    const { attributes } = this.currentCard!;
    attributes.thinkingTime = this.#takeThinkingTime();
    SRS.updateCardInLearningMode(attributes);
    this.#list.answer(isPassed);
    void updateLastReviewDate();
  }

  /** The next card is the current one at once. Resolves when the answer is stored, or when that takes too long to keep the learner waiting. */
  async grade(answer: Grade): Promise<void> {
    const card = this.currentCard!;
    const seconds = this.#takeThinkingTime();
    const isPassed = answer !== CONST.ANSWER_REVIEW;
    this.#list.answer(isPassed);
    if (isPassed) {
      this.#statistics.cardPassed();
      // Whoever goes back and opens a step anew is not to grade it twice.
      this.remove(card);
    }
    Session.addReviewTime(seconds);
    const stored = card.answer(CONST.getEaseFromAnswer(answer)!, seconds);
    void this.#count(stored, isPassed);
    await Promise.race([Promise.allSettled([stored]), clock.wait(STORE_PATIENCE_MS)]);
  }

  /** Rejects with the answer that was not stored. The learner has given it all the same. */
  async #count(stored: Promise<void>, isPassed: boolean): Promise<void> {
    try {
      await stored;
    } finally {
      if (isPassed && this.#isReview) await DynValues.reviewCard();
      else DynValues.invalidateNumberOfCardsToReview();
      DynValues.invalidateNumberOfCardsKnown();
      if (isPassed) await this.#statistics.saveOnTheWay();
      await updateLastReviewDate();
      // The companion site's frame keeps nothing, so no answer may be passed over for a sync that runs.
      if (Device.isWebPlatform) void Session.saveSessionData(true);
    }
  }

  remove(card: Card): void {
    this.#list.remove(card);
    this.#lesson = this.#lesson.filter((one) => one !== card);
    this.share();
  }

  /** Other screens may have put other cards into the list that the steps of a lesson share. */
  share(): void {
    if (this.#isReview) return;
    this.cards.reset(this.#lesson);
    Session.setCardsToLearn(this.cards);
  }

  /** Takes over what the learner has done to the cards on other screens. A card that is to be learnt no more leaves. */
  async reload(): Promise<void> {
    for (const card of this.#list.cards) {
      const wasIgnored = card.state === CONST.STATE_NOLEARN;
      await card.reload();
      if (card.state === CONST.STATE_NOLEARN && !wasIgnored) this.remove(card);
    }
  }

  /** The learner has come to the end. */
  finish(): Promise<void> {
    this.#statistics.submitScore();
    return this.save();
  }

  /** The learner leaves, at the end or before it. */
  save(): Promise<void> {
    return this.#statistics.saveRest();
  }

  #takeThinkingTime(): number {
    const seconds = (clock.now() - this.#startMs) / 1000;
    this.#startMs = clock.now();
    return Math.min(Math.max(seconds, 0), MAX_THINKING_SECONDS);
  }
}
