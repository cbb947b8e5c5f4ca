/** What fits into a sync. Both sides import this file, and the server takes whatever the app lets a learner save. */
export const syncLimits = {
  /** A longer row stays on its device. It is far above what a form takes. */
  ROW_BYTES: 1_000_000,
  /** For `REQUEST_LENGTH` in any script, and what comes along. */
  REQUEST_BYTES: 4_000_000,
  /** The app sends more in several requests, so that a phone network of 20 kB a second carries each of them in time, in any script. */
  REQUEST_LENGTH: 200_000,
  /** What an account stores over all its courses, with what goes along with each row. */
  ACCOUNT_BYTES: 100_000_000,
  /** The longest text that a field takes. */
  TEXT_LENGTH: 20_000,
  /** The learner's own cards with their progress, in one course. Two devices may have filled it before they first meet. */
  OWN_CARDS_BYTES: 20_000_000,
  /** What an own card takes besides its texts. */
  OWN_CARD_BYTES: 1000,
} as const;
