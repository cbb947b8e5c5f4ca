import { USER_ID_DELIMITER } from '../schema';

// What card queries share. They name the table `card`; the level-corrected cards stand in for it.

/** Lesson pages are read, not learned. Full-screen pages pass. */
export const SQL_EXCLUDE_PAGES = "(card.typeCard IS NULL OR card.typeCard NOT IN ('PAGE', 'PAGE_GEN'))";

/** Leaves out cards whose only tag makes them a bonus; one with other tags beside it passes. */
export const SQL_BONUS_FILTER = "(card.tags IS NULL OR card.tags NOT IN ('mem', 'mature'))";

/** Leaves out every card that has a bonus tag, alone or in a list. */
export const SQL_EXCLUDE_BONUS =
  "(card.tags IS NULL OR (',' || card.tags || ',' NOT LIKE '%,mem,%' AND ',' || card.tags || ',' NOT LIKE '%,mature,%'))";

/** Cards with one whole tag: bind `%,tag,%`. */
export const SQL_CARD_HAS_TAG = "(',' || card.tags || ',' LIKE ?)";

/** The row that divides the ids of the course from those of the learner is no card. */
export const SQL_EXCLUDE_SPECIAL_CARDS = `card.id <> ${USER_ID_DELIMITER}`;

/** Every card, with its progress when it has some. A record read without it would overwrite the progress when it is saved. */
export const SQL_CARDS_WITH_PROGRESS = 'card LEFT JOIN card_stat ON card.id = card_stat.card_id';

/** Only the cards that the learner has acted on, with their progress. */
export const SQL_CARDS_IN_PROGRESS = 'card JOIN card_stat ON card.id = card_stat.card_id';

/** The cards to review at a time: bind it in seconds. */
export const SQL_CARDS_DUE = `${SQL_CARDS_IN_PROGRESS} WHERE ${SQL_EXCLUDE_PAGES} AND card_stat.tState >= 0 AND card_stat.due < ?`;

/** One parameter for each value of a list. */
export const placeholders = (values: readonly unknown[]) => `(${values.map(() => '?').join(', ')})`;

/** A list of card ids can be longer than the 999 values that a statement takes, so it stands in the text, as whole numbers only. */
export const idList = (ids: readonly number[]) => `(${ids.map(Number).filter(Number.isSafeInteger)})`;
