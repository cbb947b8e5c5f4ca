// Names of what stays on the device

export const PARAM_MAX_CARDS_TO_REVIEW_PER_SESSION_CONFIGURED = 'max_nb_cards_to_review_per_session';
export const PARAM_MAX_CARDS_TO_REVIEW_IN_SESSION = 'max_nb_cards_to_review';
export const PARAM_MAX_CARDS_TO_REVIEW_IN_SESSION_TIME = 'max_nb_cards_to_review_time';
export const PARAM_BACKUP_LATER_REMINDER = {
  REMINDER_NAME: 'backup_later_reminder',
  /** Milliseconds. */
  REMINDER_INTERVAL: 7_200_000,
} as const;
/** The route to go back to from the start wizard. */
export const PARAM_PREVIOUS_MEMORIZED_SCREEN = 'memorizedScreen';
export const HAS_DONE_SOUND_DOWNLOAD_RECHECK = 'doneSoundRecheck';
export const LOADED_CONTENT_HASH_PARAM = 'loaded-content-hash';
/** Also a synced variable. On iOS the parameter ends in "_" and the course id. */
export const ZORV_CONTENT_EXPORT_DATE = 'export_date';

// Kept on the device although they are called variables
export const AUDIO_PLAYBACK_RATE_VARIABLE = 'playbackRate';
/** Followed by "_<year>_<month>_<day>". */
export const TOTAL_DAILY_APP_TIME_VARIABLE = 'DailyAppTime';
export const LATEST_APP_RUNTIME_VARIABLE = 'LatestRunTime';
