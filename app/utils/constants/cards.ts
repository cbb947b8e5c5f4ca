/** Stored as a card's `type` in its statistics. */
export const TYPE_VIRGIN = -1000;
export const TYPE_TOLEARN = -11;
export const TYPE_NOLEARN = -50;
export const TYPE_IS_LEARNING = 1;
export const TYPE_REVIEW = 2;

/** Class names of a card's row and screen. */
export const STATE_VIRGIN = 'is-normal';
export const STATE_TOLEARN = 'is-tolearn';
export const STATE_NOLEARN = 'is-nolearn';
export const STATE_LEARNING = 'is-learning';
export type CardState = typeof STATE_VIRGIN | typeof STATE_TOLEARN | typeof STATE_NOLEARN | typeof STATE_LEARNING;

/** Where the learner changes a card's state; the next state depends on it. */
export const CARD_MODE_LEARNING_STACK = 'learningstack';
export const CARD_MODE_DETAILS = 'details';
export const CARD_MODE_EXPLORE = 'explore';
export const CARD_MODE_REMOVE_FROM_REVIEW = 'explore_remove_from_review';
export type CardMode =
  typeof CARD_MODE_LEARNING_STACK | typeof CARD_MODE_DETAILS | typeof CARD_MODE_EXPLORE | typeof CARD_MODE_REMOVE_FROM_REVIEW;

export const getClassStateFromType = (type?: number | null): CardState => {
  if (type === TYPE_VIRGIN) return STATE_VIRGIN;
  if (type === TYPE_TOLEARN) return STATE_TOLEARN;
  return type === TYPE_NOLEARN ? STATE_NOLEARN : STATE_LEARNING;
};

export const getTypeFromClassState = (state: CardState, mode?: CardMode) => {
  if (state === STATE_TOLEARN) return TYPE_TOLEARN;
  if (state === STATE_NOLEARN) return TYPE_NOLEARN;
  // A card becomes "is-learning" by hand only when it is put back into the review list.
  return state === STATE_LEARNING || mode === CARD_MODE_REMOVE_FROM_REVIEW ? TYPE_REVIEW : TYPE_VIRGIN;
};

export const ANSWER_REVIEW = 'review';
export const ANSWER_HARD = 'hard';
export const ANSWER_OK = 'ok';
export const ANSWER_PERFECT = 'perfect';
/** Record-and-compare only, without an ease. */
export const ANSWER_AGAIN = 'again';
export const ANSWER_NEXT = 'next';

const EASES = new Map<string, 1 | 2 | 3 | 4>([
  [ANSWER_REVIEW, 1],
  [ANSWER_HARD, 2],
  [ANSWER_OK, 3],
  [ANSWER_PERFECT, 4],
]);
export const getEaseFromAnswer = (answer: string) => EASES.get(answer);

export const FETCH_MODES = {
  FETCH_CARDS_TO_LEARN: 'fetchCardToLearn',
  FETCH_CARDS_TO_LEARN_FROM_CATEGORY: 'fetchCardToLearnFromCategory',
  FETCH_CARDS_TO_LEARN_FROM_PAGE: 'fetchCardsToLearnFromPage',
} as const;

export const CARDS_FETCH_MODES = {
  MODE_CARDS_TO_LEARN: 'cardsToLearn',
  MODE_CARDS_LEARNED: 'cardsLearnt',
  MODE_CARDS_TO_REVIEW: 'cardsToReview',
  MODE_CARDS_TO_LEARN_FROM_PAGE: 'cardsToLearnFromPage',
  MODE_CARDS_TO_LEARN_FROM_CATEGORY: 'cardsToLearnFromCategory',
  MODE_CARDS_FROM_CATEGORY: 'fromCategory',
  MODE_CARDS_LEVEL_TEST: 'levelTestCards',
  MODE_CARDS_SEARCH: 'searchCards',
  MODE_CARDS_TO_LEARN_WITH_INCLUSION_FILTER: 'cardsToLearnWithInclusionFilter',
  MODE_CARDS_LEARNED_WITH_INCLUSION_FILTER: 'cardsLearntWithInclusionFilter',
  MODE_CARDS_FAVOURITE_WITH_INCLUSION_FILTER: 'cardsFavouriteWithInclusionFilter',
  MODE_CARDS_FAVOURITE: 'favouriteCards',
} as const;

/** What happens to the recorded sound of a card that the learner edits; stored in the card's `sound`. */
export const OPTIONS_PRESERVE_MODIFIED_CARDS_AUDIO = { OPTION_KEEP: 'keep', OPTION_DISCARD: 'discard' } as const;

export const MODEL_HANDLING_MODES = {
  NEW: { value: 1, expression: 'new' },
  EDIT: { value: 2, expression: 'edit' },
} as const;

/** Learning objective → card tag → how far its cards move in level. */
export const LEVEL_CORRECTIONS: Record<string, Readonly<Record<string, string>>> = {
  speak: { lvl_conversation: '-5', lvl_travel: '+5' },
  study: { lvl_travel: '+5' },
  exam: { lvl_travel: '+5' },
};
