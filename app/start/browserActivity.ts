import { clock } from '../platform/clock';
import { ZORV } from '../utils/base/ZORV';
import { CONST } from '../utils/constants/Constants';
import { DBDAOStats } from '../utils/database/DBDAOStats';
import { LocalParams } from '../utils/device/LocalParams';
import { dayKey, isPlayingHandsFree, limitPeriod, restartPeriod } from './appTime';

// A tab can stay open for days, so a browser counts the stretches in which the learner did something.

const ACTIVITY = ['mouseup', 'mousedown', 'click', 'keydown'];
const STRETCH_SECONDS = CONST.APP_TIME_TRACKING_INTERVAL;

let lastClickTime: number | undefined;
let appTimeIntervalChecker: ReturnType<typeof setInterval> | undefined;

function noteActivity(): void {
  lastClickTime = clock.now();
}

export function startCountingActivity(): void {
  // On the way down, since a screen may keep an event to itself.
  for (const event of ACTIVITY) addEventListener(event, noteActivity, true);
  appTimeIntervalChecker ??= setInterval(endStretch, STRETCH_SECONDS * 1000);
}

export function stopCountingActivity(): void {
  // The timer stands still while the computer sleeps.
  if (appTimeIntervalChecker) limitPeriod(STRETCH_SECONDS);
  for (const event of ACTIVITY) removeEventListener(event, noteActivity, true);
  clearInterval(appTimeIntervalChecker);
  appTimeIntervalChecker = undefined;
}

function endStretch(): void {
  if (wasActive()) void ZORV.course.when().then(() => DBDAOStats.getOrSetDailyAppUsageStat(STRETCH_SECONDS));
  lastClickTime = undefined;
  // The time up to here has been counted.
  LocalParams.removeParam(dayKey());
  restartPeriod();
}

function wasActive(): boolean {
  if (lastClickTime === undefined) return false;
  return isPlayingHandsFree() || clock.now() - lastClickTime <= CONST.MOUSE_EVENT_TRACKING_TIME_INTERVAL * 1000;
}
