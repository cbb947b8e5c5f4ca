/*
 * Builds the tables of planned reminders and finds a reminder by its day. `fixed` and `series`
 * make the entries; the two learning tables are keyed by `MESSAGE_<day>`, which the getters at the
 * end rebuild from the day. `EVERGREEN_MESSAGES` flattens the three tables into one list without
 * repeated titles.
 */
import { settings } from '../../platform/settings';
import type { StringKey } from '../localization/STR';

export type EvergreenTitle = Extract<StringKey, `evergreenPushMsg${number}Title` | `${string}Notif_title_${number}`>;

/** A reminder planned by the days since the first run. `TITLE` and `MSG` name texts; `TITLE` is also its identity. */
export interface EvergreenMessage {
  DAY: number;
  TITLE: EvergreenTitle;
  MSG: string;
  DEEPLINK: string | null;
  /** A course id, or "all". */
  TARGET: string;
}
type MessageTable = Record<string, EvergreenMessage>;

const fixed = (number: 2 | 3 | 4, day: number, link: string, target = 'all'): EvergreenMessage => ({
  DAY: day,
  TITLE: `evergreenPushMsg${number}Title`,
  MSG: `evergreenPushMsg${number}Text`,
  DEEPLINK: link || null,
  TARGET: target,
});
/**
 * The numbers in these keys are those of the messages, not days: `MESSAGE_3` and `MESSAGE_4` both
 * fall on day 30.
 */
export const EVERGREEN_PUSH_MESSAGES = {
  MESSAGE_2: fixed(2, 10, settings.videoChannelLink),
  MESSAGE_3: fixed(3, 30, settings.photoProfileLink),
  MESSAGE_4: fixed(4, 30, settings.podcastLink, 'en-lite'),
} as const;

/** One message a day from `firstDay` on, with the texts `name` 1 to `count`. */
const series = (name: string, count: number, firstDay: number, daysBetween = 1): MessageTable =>
  Object.fromEntries(
    Array.from({ length: count }, (_, index) => {
      // With `firstDay` 60, `count` 5 and `daysBetween` 30 the days are 60, 90, 120, 150 and 180,
      // while the texts still run from 1 to 5.
      const day = firstDay + index * daysBetween;
      const texts = { TITLE: `${name}_title_${index + 1}` as EvergreenTitle, MSG: `${name}_text_${index + 1}` };
      return [`MESSAGE_${day}`, { DAY: day, ...texts, DEEPLINK: null, TARGET: 'all' }];
    }),
  );

/**
 * The day ranges must not overlap, because a later spread replaces an equal key. Days 1 to 29 are
 * filled without a gap; 30 to 59 have no entry, so a lookup there gives undefined.
 */
export const EVERGREEN_PUSH_MESSAGES_AFTER_LEARNING: MessageTable = {
  ...series('startToReviewFirstNotif', 15, 1),
  ...series('startToReviewSecondWeeksNotif', 7, 16),
  ...series('startToReviewSecondWeeksNotif', 7, 23),
  ...series('startToReviewLastMonthNotif', 5, 60, 30),
};
export const EVERGREEN_PUSH_MESSAGES_BEFORE_LEARNING: MessageTable = {
  ...series('NoStartToReviewFirstWeekNotif', 15, 1),
  ...series('NoStartToReviewThirdWeekNotif', 7, 16),
  ...series('NoStartToReviewThirdWeekNotif', 7, 23),
};

/**
 * For a repeated title the map keeps the first place but the last entry:
 * `startToReviewSecondWeeksNotif_title_1` is listed with day 23, not 16.
 */
const TABLES = [EVERGREEN_PUSH_MESSAGES, EVERGREEN_PUSH_MESSAGES_AFTER_LEARNING, EVERGREEN_PUSH_MESSAGES_BEFORE_LEARNING];
/** Each message once, although some come on two days. */
export const EVERGREEN_MESSAGES = [...new Map(TABLES.flatMap((table) => Object.values(table)).map((one) => [one.TITLE, one])).values()];

export const getStartedLearningMessageByDay = (day: number) => EVERGREEN_PUSH_MESSAGES_AFTER_LEARNING[`MESSAGE_${day}`];
export const getNotStartedLearningMessageByDay = (day: number) => EVERGREEN_PUSH_MESSAGES_BEFORE_LEARNING[`MESSAGE_${day}`];
