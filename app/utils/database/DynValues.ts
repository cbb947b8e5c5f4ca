import { clock } from '../../platform/clock';
import { Emitter } from '../../platform/Emitter';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';
import { DBDAO } from './DBDAO';
import { configuredMaximum, ReviewLimit } from './reviewLimit';

type CountEvents = {
  /** The number of cards to review, at each change. Screens that know it better announce it too. */
  nbCardToReviewUpdated: number;
  nbCardKnownUpdated: number;
  nbCardKnownAndReviewUpdated: { nbCardKnown: number; nbCardToReview: number };
  doInvalidateNumberOfCardsKnown: void;
  doInvalidateNumberOfCardsToReview: void;
};
type Count = { value: number; readMs: number };

const isFresh = (count?: Count): count is Count => !!count && clock.now() < count.readMs + CONST.LEARN_CALCULATION_PERIOD;

/** During a course switch a count waits for the new course. */
async function read(count: () => Promise<number>): Promise<Count> {
  await ZORV.course.when();
  return { value: await count(), readMs: clock.now() };
}

/** The two counts that the interface shows everywhere, each kept for an hour, and how many cards a review still offers. */
class CardCounts extends Emitter<CountEvents> {
  #known?: Count;
  #toReview?: Count;
  readonly #limit = new ReviewLimit();

  async getNumberOfCardsKnown(): Promise<number> {
    if (isFresh(this.#known)) return this.#known.value;
    this.#known = await read(DBDAO.get_nbCardKnown_Promise);
    this.trigger('nbCardKnownUpdated', this.#known.value);
    return this.#known.value;
  }

  /** For those who cannot wait: 0 while there is no fresh count. */
  getCachedNumberOfCardsKnown = (): number => (isFresh(this.#known) ? this.#known.value : 0);

  async getNumberOfCardsToReview(): Promise<number> {
    if (isFresh(this.#toReview)) return this.#toReview.value;
    this.#toReview = await read(DBDAO.get_nbCardToReview_Promise);
    this.trigger('nbCardToReviewUpdated', this.#toReview.value);
    return this.#toReview.value;
  }

  invalidateNumberOfCardsKnown(): void {
    this.#known = undefined;
    this.trigger('doInvalidateNumberOfCardsKnown');
  }

  invalidateNumberOfCardsToReview(): void {
    this.#toReview = undefined;
    this.trigger('doInvalidateNumberOfCardsToReview');
  }

  /** Counts anew what is older than an hour. */
  async recheckValues(): Promise<void> {
    await this.getNumberOfCardsKnown();
    await this.getNumberOfCardsToReview();
  }

  /** Counts both anew. */
  async refreshValues(): Promise<void> {
    this.#known = undefined;
    this.#toReview = undefined;
    const nbCardKnown = await this.getNumberOfCardsKnown();
    this.trigger('nbCardKnownAndReviewUpdated', { nbCardKnown, nbCardToReview: await this.getNumberOfCardsToReview() });
  }

  /** One card has been answered well. */
  async reviewCard(): Promise<void> {
    this.#limit.change(this.#limit.value - 1);
    if (this.#toReview?.value) this.#toReview.value--;
    await this.#announceToReview();
  }

  /** The learner goes on after a review that reached its limit, or chose another maximum. */
  async resetReviewLimit(): Promise<void> {
    this.#limit.change(configuredMaximum());
    await this.#announceToReview();
  }

  /** The badges compare the count with the limit, so they follow both. */
  async #announceToReview(): Promise<void> {
    if (this.#toReview) this.trigger('nbCardToReviewUpdated', this.#toReview.value);
    else await this.getNumberOfCardsToReview();
  }

  getNbCardsToReviewSessionLimit = (): number => this.#limit.value;
  limitNbCardsToReview = (count: number): number => Math.min(count, this.#limit.value);
  isNbCardsToReviewLimited = async (): Promise<boolean> => (await this.getNumberOfCardsToReview()) > this.#limit.value;

  /** Whether the next thing to do is a review; else it is to learn new cards. */
  isDoReview = (nbToReview: number): boolean => nbToReview > 0 && this.#limit.value > 0;

  /** "12", or "50+" when there are more than a review offers. */
  getNbCardsToReviewLimitedStr = (count: number): string => limitedText(Math.max(0, count), this.#limit.value);

  // A reminder comes when the limit of today is forgotten.
  getNbCardsToReviewLimitedStrLater = (count: number): string => limitedText(count, configuredMaximum());
  getNumberOfCardsToReviewLimitedLater = (count: number): number => Math.min(count, configuredMaximum());
}

const limitedText = (count: number, limit: number): string => (count > limit ? `${limit}+` : `${count}`);

export const DynValues = new CardCounts();
