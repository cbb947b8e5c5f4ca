import { clock } from '../../platform/clock';

const DAY_MS = 86_400_000;
const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Seconds since the epoch, the milliseconds as a fraction. */
export const nowInSeconds = (): number => clock.now() / 1000;

/** "YYYY-MM-DD" of the local day. */
export const dateForMySQL = (date: Date): string =>
  [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('-');

/** The local day as a midnight of one common time line, on which every day has 24 hours. */
const dayOf = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());

/** Calendar days from the second date to the first: 1 from 23:59 to 00:01, negative when `later` is the earlier one. */
export const getDaysBetweenDates = (later: Date, earlier: Date): number => (dayOf(later) - dayOf(earlier)) / DAY_MS;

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
