/*
 * Names the variables that are synced for a learner, and lists the learning objectives with their
 * captions. It holds constants only; reading and writing happen elsewhere, through these names.
 * Because of `as const` each name keeps its literal type.
 */
import type { StringKey } from '../localization/STR';

/**
 * A new objective needs its value in the union below as well as an entry in `OBJECTIVES`, whose
 * order is the order on screen.
 */
interface LearningObjective {
  /**
   * `VARIABLE.LEARNING_OBJECTIVE.DEFAULT` repeats one of these values but is not checked against
   * the union, so renaming "travel" means changing it there too.
   */
  value: 'travel' | 'speak' | 'business' | 'study' | 'exam' | 'quemb' | 'all';
  /**
   * Typed as a key of the texts, so a caption that does not exist fails to compile.
   */
  caption: StringKey;
  /** The only course that offers it. */
  onlyFor?: string;
}
/** In the order in which screens offer them. */
const OBJECTIVES: readonly LearningObjective[] = [
  { value: 'travel', caption: 'objectiveTravel' },
  { value: 'speak', caption: 'objectiveSpeak' },
  { value: 'business', caption: 'objectiveBusiness' },
  { value: 'study', caption: 'objectiveStudy' },
  { value: 'exam', caption: 'objectiveExam' },
  { value: 'quemb', caption: 'objectiveQuemb', onlyFor: 'en' },
  { value: 'all', caption: 'objectiveAll' },
];

/** Names of synced variables. Some also name a copy on the device; the two never mix. */
export const VARIABLE = {
  LEARNING_OBJECTIVE: { NAME: 'learningObjective', VALUES: OBJECTIVES, DEFAULT: 'travel' },
  LEVEL: 'Level',
  DISPLAY_LEARNING_STACK_OPTIONS: 'displayLearningStackOptions',
  LOCAL_NOTIFICATIONS_ACTIVATED: 'isLocalNotificationsActivated',
  USER_EMAIL: 'userEmail',
  USER_ID: 'uid',
  LOG_COUNT: 'logCount',
  MAX_LOG_COUNT: 'maxLogCount',
  TRACED_OBJECTS: 'tracedObjects',
  LAST_POLL_MESSAGE_ID: 'lastPollMessageId',
  SOUND_EFFECTS_ENABLED: 'soundEffectsEnabled',
  STAT_CHECK_PERFORMED: 'stat-check-performed',
  ALREADY_SYNC: 'alreadySync',
  FIRST_NAME: 'firstname',
  FULL_NAME: 'fullname',
  LAST_NAME: 'lastname',
  LEADERBOARD_NAME: 'leaderboard-name',
  GENDER: 'gender',
  AGE_RANGE: 'agerange',
  REVERSE_LEARNING_ENABLED: 'reverseLearningEnabled',
  /** Followed by a page id. */
  RATE_CARD_PREFIX: 'rateCard_',
  TIME_TO_SPEND_LEARNING: 'timeToSpendForDay',
  /** Ends the device parameter "<course id>_version"; no variable. */
  APP_VERSION: 'version',
  /** Followed by a device id. */
  VOICES: 'voices-',
  HAS_DONE_CONTENT_UPDATE: 'doneContentUpdate',
  LAST_CONTENT_UPDATE_CHECK: 'lastContentUpdateCheck',
  USER_APPS: 'userApps',
  SOUNDS_VERSION: 'ZORV.soundsVersion',
  /** What `SOUNDS_VERSION` reads as while no sounds are installed. */
  NO_SOUNDS: 'no-sounds',
  TRANSCRIPTION_ENABLED: 'transcriptionEnabled',
  CURRENT_LEARNING_STREAK: 'currentLearningStreak',
  ORIGINAL_CONTAINER_APP: 'originalContainerApp',
  FIRST_EVALUATION: 'ZORV.firstEvaluation',
  CHANGE_EMAIL_PROCEDURE: 'changeEmailProcedure',
} as const;

/** -1 for never. */
export const CHANGE_DIRECTION_FROM_LEVEL_VARIABLE = 'changeDirectionFromLevel';
/**
 * The text, not the constant's name, identifies the stored value: with another text, what was
 * saved under the old one would no longer be found.
 */
export const SPEECH_SPEED_VARIABLE = 'speechSpeed';
export const REMOTE_PUSH_ENABLED_VARIABLE = 'remotePushNotificationsEnabled';
export const IMAGES_ENABLED_VARIABLE = 'isImagesEnabled';
export const GAME_SERVICES_ENABLED_VARIABLE = 'isGameServicesEnabled';
export const DARK_MODE_ENABLED_VARIABLE = 'isDarkModeEnabled';
/**
 * This constant and the next are objects, unlike their neighbours: the variable's name is in
 * `NAME`, and `DEFAULT` goes with it. The defaults differ, true here and false for periodic sync.
 */
export const EXAMPLE_ON_FRONT_ENABLED_VARIABLE = { NAME: 'isExampleOnFrontEnabled', DEFAULT: true } as const;
export const SYNC_PERIODICALLY_ENABLED_VARIABLE = { NAME: 'isSyncPeriodicallyEnabled', DEFAULT: false } as const;
export const FIRST_RUN_TIME_VARIABLE = 'FirstRunTime';
/** Seconds. */
export const TOTAL_APP_TIME_VARIABLE = 'TotalAppTime';
/**
 * The same text as `SWITCH_APPS.PARAM_NUM_TIMES_APP_STARTED`, which counts on the device only. The
 * two are separate values, so one cannot stand in for the other.
 */
export const TOTAL_APP_USAGES_VARIABLE = 'TotalAppUsages';
export const VARIABLE_COMPLETED_DAILY_STREAK = 'lastCompletedDailyStreak';
export const LEARNING_STREAK_USER_JOKER_DAYS = 'learningStreakJokerDays';
