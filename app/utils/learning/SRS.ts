import { random } from '../../platform/random';
import { nowInSeconds } from '../base/dates';
import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import type { CardRecord } from '../database/cardClass';

/** How well the learner knew a card: 2 is hard, 3 good, 4 perfect. Below 2 the answer has failed. */
export type Ease = 0 | 1 | 2 | 3 | 4;

const DAY_SECONDS = 86_400;
/** Who takes longer has been doing something else. */
export const MAX_THINKING_SECONDS = 60;

// Intervals are in days. The first one is drawn from the range of its ease.
const INTERVAL_MIN_EASE_0_2 = 0.333;
const INTERVAL_MAX_EASE_0_2 = 0.5;
const INTERVAL_MIN_EASE_3 = 3;
const INTERVAL_MAX_EASE_3 = 5;
const INTERVAL_MIN_EASE_4_5 = 7;
const INTERVAL_MAX_EASE_4_5 = 9;
const INTERVAL_MAX_SCHEDULED = 36_500;
const THREASHOLD_MATURE_CARD = 21;
/** An interval between four hours and half a day would grow too slowly: it goes on from the boosted one. */
const BOOSTED_ABOVE = 0.166;
const BOOSTED_INTERVAL = 1.75;

// What a later interval is multiplied by
const INTERVAL_EASE_2 = 1.2;
const INTERVAL_EASE_4 = 1.3;

const averageEFactor = 2.5;
const MIN_FACTOR = 1.3;
const FACTOR_SUB_EASE_0_1 = 0.2;
const FACTOR_SUB_EASE_2 = 0.15;
const FACTOR_ADD_EASE_4 = 0.1;

const isFailure = (ease: Ease): boolean => ease < 2;
const isCardNew = ({ reps }: CardRecord): boolean => reps === 0;
const isCardMature = ({ interval }: CardRecord): boolean => interval > THREASHOLD_MATURE_CARD;
const isCardYoung = (card: CardRecord): boolean => !isCardNew(card) && !isCardMature(card);
const isCardBeingLearnt = ({ interval }: CardRecord): boolean => interval < INTERVAL_MIN_EASE_4_5;

/** The stack holds the cards that the learner chose, and new ones that it offered. */
const isFromStack = ({ type }: CardRecord): boolean => type === CONST.TYPE_TOLEARN || type === CONST.TYPE_VIRGIN;

const getRandomArbitary = (min: number, max: number): number => min + random.next() * (max - min);

/** Decides when a card comes back. Both operations change the record that they are given, and store nothing. */
export const SRS = {
  /** Applies a graded answer. Each formula reads the fields as they stand at its line: keep this order. */
  updateCardAfterAnswer(card: CardRecord, ease: Ease): void {
    const now = nowInSeconds();
    card.lastInterval = card.interval;
    card.interval = newInterval(card, ease, now);
    card.lastDue = card.due;
    // After a failure the interval is 0, so the card is due at once.
    card.due = now + card.interval * DAY_SECONDS;
    card.isDue = 0;
    card.lastFactor = card.factor;
    card.factor = newEFactor(card, ease);
    card.reps++;
    card.successive = isFailure(ease) ? 0 : card.successive + 1;
    updateTime(card);
    if (isFailure(ease)) card.noCount++;
    else card.yesCount++;
    if (!card.firstAnswered || isFromStack(card)) card.firstAnswered = now;
    card.modified = now;
    // Under review either way; 0 after a failure.
    card.type = isFailure(ease) ? 0 : CONST.TYPE_IS_LEARNING;
    Logger.debugOnTopic('srs', `card ${card.id} (${getCardState(card)}): ease ${ease}, ${card.interval} days, factor ${card.factor}`);
  },

  /** A training step counts the time only. */
  updateCardInLearningMode: updateTime,
};

/** New, young or mature. */
function getCardState(card: CardRecord): 'N' | 'Y' | 'M' {
  if (isCardNew(card)) return 'N';
  return isCardYoung(card) ? 'Y' : 'M';
}

function newInterval(card: CardRecord, ease: Ease, now: number): number {
  if (isFailure(ease)) return 0;
  // Chance keeps the cards of one session from coming back on one day for ever.
  const days = card.interval === 0 ? firstInterval(ease) : laterInterval(card, ease, now) * getRandomArbitary(0.95, 1.05);
  return Math.min(days, INTERVAL_MAX_SCHEDULED);
}

function firstInterval(ease: Ease): number {
  if (ease === 2) return getRandomArbitary(INTERVAL_MIN_EASE_0_2, INTERVAL_MAX_EASE_0_2);
  if (ease === 3) return getRandomArbitary(INTERVAL_MIN_EASE_3, INTERVAL_MAX_EASE_3);
  return getRandomArbitary(INTERVAL_MIN_EASE_4_5, INTERVAL_MAX_EASE_4_5);
}

/** A card that was remembered in spite of being late needs less practice: the delay counts too. */
function laterInterval(card: CardRecord, ease: Ease, now: number): number {
  const { interval, due, factor } = card;
  const daysLate = isCardNew(card) ? 0 : Math.max(0, now - due) / DAY_SECONDS;
  const days = interval > BOOSTED_ABOVE && interval < INTERVAL_MAX_EASE_0_2 ? BOOSTED_INTERVAL : interval;
  if (ease === 2) return (days + daysLate / 4) * INTERVAL_EASE_2;
  if (ease === 3) return (days + daysLate / 2) * factor;
  return (days + daysLate) * factor * INTERVAL_EASE_4;
}

const newEFactor = (card: CardRecord, ease: Ease): number =>
  Math.max(MIN_FACTOR, (card.reps ? card.factor : averageEFactor) + factorChange(card, ease));

/** Failing twice in a row, or finding a fresh card hard, says nothing new about it. */
function factorChange(card: CardRecord, ease: Ease): number {
  if (isFailure(ease)) return card.successive > 0 ? -FACTOR_SUB_EASE_0_1 : 0;
  if (ease === 2) return isCardBeingLearnt(card) ? 0 : -FACTOR_SUB_EASE_2;
  return ease === 4 ? FACTOR_ADD_EASE_4 : 0;
}

function updateTime(card: CardRecord): void {
  if (card.thinkingTime > MAX_THINKING_SECONDS) return;
  card.reviewTime += card.thinkingTime;
  card.averageTime = card.averageTime && card.reps ? card.reviewTime / card.reps : card.thinkingTime;
}
