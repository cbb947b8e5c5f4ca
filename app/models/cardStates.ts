import { CONST } from '../utils/constants/Constants';
import type { CardMode, CardState } from '../utils/constants/cards';

const { STATE_VIRGIN, STATE_TOLEARN, STATE_NOLEARN, STATE_LEARNING } = CONST;

type Moves = Partial<Record<CardState, CardState>>;

/** What a tap on a card's state does in most lists. */
const cycle: Moves = { [STATE_VIRGIN]: STATE_TOLEARN, [STATE_TOLEARN]: STATE_NOLEARN, [STATE_NOLEARN]: STATE_VIRGIN };
const cycleWithReview: Moves = { ...cycle, [STATE_LEARNING]: STATE_NOLEARN };

const moves: Record<CardMode, Moves> = {
  learningstack: { [STATE_TOLEARN]: STATE_NOLEARN, [STATE_NOLEARN]: STATE_TOLEARN },
  details: cycleWithReview,
  explore: cycleWithReview,
  explore_remove_from_review: {
    [STATE_VIRGIN]: STATE_NOLEARN,
    [STATE_TOLEARN]: STATE_NOLEARN,
    [STATE_NOLEARN]: STATE_LEARNING,
    [STATE_LEARNING]: STATE_NOLEARN,
  },
};

/** The state after a tap on the card's state. */
export const getNextState = (state: CardState, mode?: CardMode): CardState => (mode ? moves[mode] : cycle)[state] ?? state;
