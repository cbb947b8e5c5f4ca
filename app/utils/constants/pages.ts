// Ids of content pages, opened as "page/<id>"
export const INFO_PAGE = 140100;
export const CONVENTIONS_PAGE = 190301;
export const TERMS_AND_CONDITIONS_PAGE = 1668048;
export const STREAK_HISTORY_PAGE = 1647331;
export const HELP_OVERVIEW_PAGE = 140200;
export const HELP_LEARNINGSTACK_PAGE = 140400;
export const HELP_DIALOG_PAGE = 140600;
export const HELP_ACCOUNT_PAGE = 812662;
export const HELP_AUDIO_MODE_PAGE = 1642955;
export const HELP_SLEEP_MODE_PAGE = 1643031;
export const HELP_ADVANCED_CARDS = 1647333;

/** Placeholders of content pages. */
export const COMMON_CLASSES_CARDS_IN_PAGE = {
  CARDS_WITH_TAG: 'cardsWithTag',
  GENERATE_CARDS_FROM_PAGE: 'learnCardsOfPage',
  /** Older name of the same placeholder. */
  PAGE_GEN_CARDS: 'allGenCards',
  /** The device parameter with the cards of the last page shown, and their part of the learning-stack route. */
  LEARN_PAGE_CARDS: 'learnpage',
} as const;

/** Levels of the start wizard's pages. */
export const WIZARD_STEPS = {
  WIZARD_STEP_CHOOSE_LEARNING_LANGUAGE: 3,
  WIZARD_STEP_CHOOSE_UI_LANGUAGE: 5,
  WIZARD_STEP_WELCOME_LEVEL: 10,
  WIZARD_STEP_CHOOSE_LEVEL: 34,
  WIZARD_STEP_AFTER_TEST_LEVEL: 38,
  WIZARD_STEP_WATCH_TUTORIAL: 39,
  WIZARD_STEP_IOS_NOTIFICATIONS_LEVEL: 40,
  WIZARD_STEP_IOS_MOTIVATION_LEVEL: 50,
  WIZARD_STEP_ACCOUNT_SETUP_LEVEL: 60,
} as const;
