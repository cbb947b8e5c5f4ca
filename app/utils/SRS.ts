import { random } from '../platform/random';
import { CONST } from './Constants';
import type { CardRecord } from './database/cardClass';
import { Logger } from './Logger';
import { nowInSeconds } from './util/dates';

/** How well the learner knew a card. Below 2 the answer has failed. */
export type Ease = 0 | 1 | 2 | 3 | 4;

const DAY = 86_400;
const MAX_INTERVAL = 36_500;
const START_FACTOR = 2.5;
const MIN_FACTOR = 1.3;
/** Days. From here on a card counts as learnt. */
const LEARNT = 7;
/** Seconds. Who takes longer has been doing something else. */
const MAX_THINKING_TIME = 60;

/** Decides when a card comes back. Both operations change the record that they are given, and store nothing. */
export const SRS = {
  /** Applies a graded answer. Each formula reads the fields as they stand at its line: keep this order. */
  updateCardAfterAnswer(card: CardRecord, ease: Ease): void {
    const now = nowInSeconds();
    card.lastInterval = card.interval;
    card.interval = newInterval(card, ease, now);
    card.lastDue = card.due;
    // After a failure the interval is 0, so the card is due at once.
    card.due = now + card.interval * DAY;
    card.isDue = 0;
    card.lastFactor = card.factor;
    card.factor = newFactor(card, ease);
    card.reps++;
    card.successive = ease < 2 ? 0 : card.successive + 1;
    updateTime(card);
    if (ease < 2) card.noCount++;
    else card.yesCount++;
    if (!card.firstAnswered || card.type === CONST.TYPE_TOLEARN) card.firstAnswered = now;
    card.modified = now;
    // Under review either way; 0 after a failure.
    card.type = ease < 2 ? 0 : CONST.TYPE_IS_LEARNING;
    Logger.debugOnTopic('srs', `card ${card.id}: ease ${ease}, ${card.interval} days, factor ${card.factor}`);
  },

  /** A training step counts the time only. */
  updateCardInLearningMode: updateTime,
};

function newInterval(card: CardRecord, ease: Ease, now: number): number {
  if (ease < 2) return 0;
  return Math.min(card.interval === 0 ? firstInterval(ease) : nextInterval(card, ease, now), MAX_INTERVAL);
}

function firstInterval(ease: Ease): number {
  if (ease === 2) return drawBetween(0.333, 0.5);
  return ease === 3 ? drawBetween(3, 5) : drawBetween(LEARNT, 9);
}

/** A card that was remembered in spite of being late needs less practice: the delay counts too. */
function nextInterval({ interval, due, factor, reps }: CardRecord, ease: Ease, now: number): number {
  const daysLate = reps ? Math.max(0, now - due) / DAY : 0;
  const days = interval > 0.166 && interval < 0.5 ? 1.75 : interval;
  return longer(days, daysLate, factor, ease) * drawBetween(0.95, 1.05);
}

function longer(days: number, daysLate: number, factor: number, ease: Ease): number {
  if (ease === 2) return (days + daysLate / 4) * 1.2;
  return ease === 3 ? (days + daysLate / 2) * factor : (days + daysLate) * factor * 1.3;
}

const newFactor = (card: CardRecord, ease: Ease): number =>
  Math.max(MIN_FACTOR, (card.reps ? card.factor : START_FACTOR) + change(card, ease));

/** Failing twice in a row, or finding a fresh card hard, says nothing new about it. */
function change({ interval, successive }: CardRecord, ease: Ease): number {
  if (ease < 2) return successive > 0 ? -0.2 : 0;
  if (ease === 2) return interval < LEARNT ? 0 : -0.15;
  return ease === 4 ? 0.1 : 0;
}

function updateTime(card: CardRecord): void {
  if (card.thinkingTime > MAX_THINKING_TIME) return;
  card.reviewTime += card.thinkingTime;
  card.averageTime = card.averageTime && card.reps ? card.reviewTime / card.reps : card.thinkingTime;
}

const drawBetween = (min: number, max: number): number => min + random.next() * (max - min);
