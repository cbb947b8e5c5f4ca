export const MAX_NB_CARDS_TO_REVIEW = 50;
/** A longer category shows numbered sub-lists. */
export const MAX_CARD_LIST = 50;
export const HIDE_LEVEL_THRESHOLD = 1;
export const CHANGE_DIRECTION_FROM_LEVEL_MAX_LEVEL = 20;
/** Characters, without markup. */
export const LONG_CARD_LENGTH = 50;
export const MIN_FONT_SIZE = 15;
export const MAX_FONT_SIZE = 30;

export const RECORDED_AUDIO_FILENAME = 'myrecording';
export const SILENT_SOUND_FILE = 'silent.mp3';

// Milliseconds
export const DEFAULT_RECORD_TIME = 10_000;
export const MIN_PAGE_LOAD_SPINNER = 200;
export const MAX_PAGE_LOAD_TIME_SPINNER = 15_000;
export const SYNC_TIMEOUT = 31_000;
export const FETCH_USER_APPS_TIMEOUT = 20_000;
export const SWITCH_APPS_DATABASE_RELOAD_TIMEOUT = 40_000;
export const FETCH_CONTENT_FILES_FOR_APP_SWITCH_TIMEOUT = 90_000;
export const SYNC_BACKGROUND_INTERVAL = 60_000;
/** How long the cached counts of cards hold. */
export const LEARN_CALCULATION_PERIOD = 3_600_000;

/** Days */
export const VELOCITY_CALCULATION_DAYS = 30;
/** A card in review with a longer interval is mature. */
export const LONGEST_YOUNG_INTERVAL = 20;

/** Minutes in the background that still count as use of the app while it plays hands-free. */
export const MAX_HANDS_FREE_BACKGROUND_ACCOUNTABLE_TIME = 60;
/** Seconds between two looks at whether the learner is active, and the age of the last click that still counts. */
export const APP_TIME_TRACKING_INTERVAL = 120;
export const MOUSE_EVENT_TRACKING_TIME_INTERVAL = 300;

/** Days without learning that do not break the streak. */
export const LEARNING_STREAK_JOKER_DAYS_DEFAULT = 0;
export const LEARNING_STREAK_MAX_ALLOWED_BREAK_VALUE = 7;
