import { clock } from '../../platform/clock';
import { CONST } from '../constants/Constants';
import { LocalParams } from '../device/LocalParams';

const {
  PARAM_MAX_CARDS_TO_REVIEW_PER_SESSION_CONFIGURED: CONFIGURED,
  PARAM_MAX_CARDS_TO_REVIEW_IN_SESSION: LIMIT,
  PARAM_MAX_CARDS_TO_REVIEW_IN_SESSION_TIME: LIMIT_TIME,
} = CONST;

/** The most cards that a review offers in one go, as the learner chose it. */
export const configuredMaximum = (): number => Number(LocalParams.getParam(CONFIGURED)) || CONST.MAX_NB_CARDS_TO_REVIEW;

/** Who comes back after so long begins a new sitting, also in a tab that was never closed. */
const PAUSE_MS = 2 * 3_600_000;

/** How many cards a review still offers. A restart does not give the learner more: it takes up the limit of the last hour. */
export class ReviewLimit {
  #value = readLimit() ?? configuredMaximum();
  #changedMs = clock.now();
  #isTimeWritten = false;

  get value(): number {
    return this.#isAfterPause() ? configuredMaximum() : this.#value;
  }

  change(value: number): void {
    if (this.#isAfterPause()) this.#isTimeWritten = false;
    this.#changedMs = clock.now();
    this.#value = Math.max(0, value);
    LocalParams.setParam(LIMIT, this.#value);
    // The hour begins with the first change of a sitting.
    if (!this.#isTimeWritten) LocalParams.setParam(LIMIT_TIME, clock.now());
    this.#isTimeWritten = true;
  }

  #isAfterPause(): boolean {
    return clock.now() - this.#changedMs > PAUSE_MS;
  }
}

function readLimit(): number | null {
  const limit = LocalParams.getParam(LIMIT);
  const sinceMs = Number(LocalParams.getParam(LIMIT_TIME));
  return limit && clock.now() < sinceMs + CONST.LEARN_CALCULATION_PERIOD ? Number(limit) : null;
}
