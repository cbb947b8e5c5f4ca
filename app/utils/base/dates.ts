import { clock } from '../../platform/clock';
import { Logger } from './Logger';

const MINUTE_MS = 60_000;
export const HOUR_MS = 60 * MINUTE_MS;
export const DAY_MS = 24 * HOUR_MS;
const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Seconds since the epoch, the milliseconds as a fraction. */
export const nowInSeconds = (): number => clock.now() / 1000;

/** The local midnight of "yyyyMMdd", where a day too many counts into the next month; null for any other text. */
export function parseDate(text: string): Date | null {
  const [, year, month, day] = /^(\d{4})(\d\d)(\d\d)$/.exec(text) ?? [];
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : null;
}

/** "YYYY-MM-DD" of the local day. */
export const dateForMySQL = (date: Date): string =>
  [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('-');

/** The local day as a midnight of one common time line, on which every day has 24 hours. */
const dayOf = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());

/** Calendar days from the second date to the first: 1 from 23:59 to 00:01, negative when `later` is the earlier one. */
export const getDaysBetweenDates = (later: Date, earlier: Date): number => (dayOf(later) - dayOf(earlier)) / DAY_MS;

/** @deprecated Counts the days of Greenwich, not the learner's: use `getDaysBetweenDates`. */
export function getDaysBetween(one: Date, other: Date): number {
  Logger.warn('WARN: getDaysBetween() is deprecated, use getDaysBetweenDates() instead');
  return Math.abs(Math.floor(one.getTime() / DAY_MS) - Math.floor(other.getTime() / DAY_MS));
}

const msBetween = (one: Date, other: Date) => Math.abs(one.getTime() - other.getTime());

// With their fraction, and never negative.
export const getHoursBetween = (one: Date, other: Date): number => msBetween(one, other) / HOUR_MS;
export const getMinutesBetween = (one: Date, other: Date): number => msBetween(one, other) / MINUTE_MS;
export const getSecondsBetween = (one: Date, other: Date): number => msBetween(one, other) / 1000;

/** Calendar months, whatever the days; never negative. */
export const getMonthsBetween = (one: Date, other: Date): number =>
  Math.abs(one.getMonth() - other.getMonth() + 12 * (one.getFullYear() - other.getFullYear()));

function move(date: Date, ms: number): Date {
  date.setTime(date.getTime() + ms);
  return date;
}

// These change the date that they are given, and answer it.
export const addHoursToDate = (date: Date, hours: number): Date => move(date, hours * HOUR_MS);
export const addMinutesToDate = (date: Date, minutes: number): Date => move(date, minutes * MINUTE_MS);
export const subtractHoursFromDate = (date: Date, hours: number, msCorrection = 0): Date => move(date, msCorrection - hours * HOUR_MS);

/** How long ago, always in English. For a text in the interface language there is `Localization.timeFromNow`. */
export function relativeTime(time: Date | number, reference: Date | number = clock.now()): string {
  const ms = Number(reference) - Number(time);
  if (ms < MINUTE_MS) return 'a minute ago';
  if (ms < 2 * MINUTE_MS) return 'couple of minutes ago';
  if (ms < 45 * MINUTE_MS) return `${Math.trunc(ms / MINUTE_MS)} minutes ago`;
  if (ms < 90 * MINUTE_MS) return 'an hour ago';
  if (ms < DAY_MS) return `${Math.trunc(ms / HOUR_MS)} hours ago`;
  return ms < 2 * DAY_MS ? '1 day ago' : `${Math.trunc(ms / DAY_MS)} days ago`;
}

/** The day on which the app was built, as "YYYY-MM-DD"; empty when the record does not tell. */
export function getBuildNumber(record: { BUILD_NUMBER?: string | number }): string {
  const seconds = Number(record.BUILD_NUMBER);
  return seconds ? dateForMySQL(new Date(seconds * 1000)) : '';
}

/** Without a locale, that of the device. */
export const is24HourFormat = (locale?: string): boolean => !new Intl.DateTimeFormat(locale, { hour: 'numeric' }).resolvedOptions().hour12;

/** "19:30" or "7:30p.m."; empty for no time. */
export function getShortTimeStr(timeMs: number | null | undefined, is24Hour = is24HourFormat()): string {
  if (!timeMs) return '';
  const time = new Date(timeMs);
  const hour = time.getHours();
  const minutes = twoDigits(time.getMinutes());
  return is24Hour ? `${twoDigits(hour)}:${minutes}` : `${hour % 12 || 12}:${minutes}${hour < 12 ? 'a.m.' : 'p.m.'}`;
}
