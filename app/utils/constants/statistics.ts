import { settings } from '../../platform/settings';

export const NAMED_STATS = {
  STAT_NUM_CARDS_KNOWN: 'nbCardKnown',
  STAT_NUM_CARDS_REVIEWED: 'nbCardReviewed',
  STAT_NUM_CARDS_MEMORIZED: 'nbCardMature',
  /** Seconds a day. */
  STAT_DAILY_APP_TIME_SPENT: 'dailyAppTime',
} as const;
export const STAT_REVIEW_TIME = 'reviewThinkingTime';

/** Running totals: a period's figure is its largest row, or the largest minus the smallest, never a sum. */
export const ACCUMULATIVE_STAT_NAMES: readonly string[] = [NAMED_STATS.STAT_NUM_CARDS_KNOWN, NAMED_STATS.STAT_NUM_CARDS_MEMORIZED];
export const LEARNING_STREAK_STAT_NAMES: readonly string[] = [NAMED_STATS.STAT_NUM_CARDS_KNOWN, NAMED_STATS.STAT_NUM_CARDS_REVIEWED];

export const GOOGLE_ANALYTICS = { GLOBAL_TRACKING_ID: settings.analyticsId } as const;
