/*
 * Writes a length given in seconds with the unit words of the loaded interface language, looked up
 * in `STR` at each call. One function keeps the largest unit that fits, the other spreads the
 * length over all units.
 */
import { STR } from './STR';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** A duration in one unit, rounded down: "59 min". */
export function secondsForHuman(seconds: number): string {
  if (seconds < MINUTE) return `${Math.trunc(seconds)} ${STR.seconds}`;
  if (seconds < HOUR) return `${Math.trunc(seconds / MINUTE)} ${STR.minutes}`;
  if (seconds < DAY) return `${Math.trunc(seconds / HOUR)} ${STR.hours}`;
  return `${Math.trunc(seconds / DAY)} ${STR.days}`;
}

/** A duration in all its units: "1 h, 2 min, 5 sec". */
export function secondsForHuman2(seconds: number): string {
  const days = Math.trunc(seconds / DAY);
  const hours = Math.trunc((seconds % DAY) / HOUR);
  const minutes = Math.trunc((seconds % HOUR) / MINUTE);
  const pieces = [`${Math.trunc(seconds % MINUTE)} ${STR.seconds}`];
  if (minutes) pieces.unshift(`${minutes} ${STR.minutes}`);
  // Zero hours are written once there are days, zero minutes never: 86,405 seconds give 1 day, 0
  // hours, 5 seconds.
  if (hours || days) pieces.unshift(`${hours} ${STR.hours}`);
  if (days) pieces.unshift(`${days} ${STR.days}`);
  return pieces.join(', ');
}
