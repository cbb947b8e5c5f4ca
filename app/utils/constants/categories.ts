/** Virtual categories: their cards are found by state, not by membership. */
export const CATEGORY_CARDS_TO_REVIEW = 'toReview_1646625';
export const CATEGORY_CARDS_TO_LEARN = 'toLearn_130';
export const CATEGORY_CARD_SCHEDULED_TO_LEARN = CATEGORY_CARDS_TO_LEARN;
export const CATEGORY_CARDS_NO_LEARN = 'noLearn_110';
export const CATEGORY_CARDS_LEARNED = 'learned_120';
export const CATEGORY_CARDS_MEMORIZED = 'learning_1646624';
/** Not every course has it. */
export const CATEGORY_BONUSES = 'bonus_130000';
export const CATEGORY_CARDS_FAVOURITED = 'favourite_1661821';

/** Root of the cards and categories that the learner creates. */
export const USER_CARDS_ROOT_CAT_ID = 'userCat_800';
export const CATEGORY_VOCABULARY_ID = '1673072';
export const CATEGORY_WIZARD_ID = '1638728';

/** In a category's type: the category also lists the cards that carry the tag named after the prefix. */
export const CATEGORY_TAG_PREFIX = 'TAG_';
export const CATEGORY_TAG_REGEX = /TAG_\w*/;
/** In a card's category: the card is a line of an audio dialog. */
export const CATEGORY_DIALOG_PREFIX = 'dialog_';
/** In a category's type, whatever its case. */
export const HIDDEN_CATEGORY = 'HIDDEN';
export const HIDDEN_PAGE_TAG = 'hidden_page';

export const PACKS = {
  PACK_TOPLEVEL_CATEGORY_ID: '789722',
  PACKS_CATEGORY_TYPE: 'PACK',
  HIDDEN_PACKS_PREFIX: 'PACK_HIDDEN_',
} as const;
