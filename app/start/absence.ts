import { clock } from '../platform/clock';
import { hashHistory } from '../platform/hashHistory';
import { splashScreen } from '../platform/splashScreen';
import { Logger } from '../utils/base/Logger';
import { DBSQL } from '../utils/database/DBSQL';
import { DynValues } from '../utils/database/DynValues';
import { Scheduler } from '../utils/learning/Scheduler';
import { AppView } from '../views/shell/AppView';

const LONG_ABSENCE_MINUTES = 120;
const ALARM_GRACE_MS = 10_000;
const RELOAD_DELAY_MS = 1500;
/** A database that hangs must not keep the learner behind the splash screen. */
const WRITES_LIMIT_MS = 30_000;

/** Infinite while the app is in front. */
let timeWentInBackground = Number.POSITIVE_INFINITY;
let isReloading = false;

const minutesAway = () => (clock.now() - timeWentInBackground) / 60_000;

/** The phone app's stays in the background. After a long one it starts afresh, on the home screen, unless that would lose a text. */
export const absence = {
  isAway: (): boolean => Number.isFinite(timeWentInBackground),

  isReloading: (): boolean => isReloading,

  /** True before the resume too: the tap that brings the app back may be told first. */
  isReloadDue: (): boolean => isReloading || minutesAway() > LONG_ABSENCE_MINUTES,

  begin(): void {
    timeWentInBackground = clock.now();
  },

  end(): void {
    Logger.debug(`RELOAD ON INACTIVITY: RESUME: timeWentInBackground=${timeWentInBackground} diff=${minutesAway()}`);
    const isLong = minutesAway() > LONG_ABSENCE_MINUTES && !AppView.currentView?.hasUnsavedText?.();
    timeWentInBackground = Number.POSITIVE_INFINITY;
    if (isReloading || hasAlarmRunSince(clock.now() - ALARM_GRACE_MS)) return;
    void (isLong ? reload() : DynValues.recheckValues());
  },
};

const hasAlarmRunSince = (timeMs: number) => (Scheduler.getLastActionTime() ?? Number.NEGATIVE_INFINITY) >= timeMs;

async function reload(): Promise<void> {
  const resumedMs = clock.now();
  isReloading = true;
  if (splashScreen.isAvailable()) void splashScreen.show();
  await clock.wait(RELOAD_DELAY_MS);
  await Promise.race([DBSQL.whenSettled(), clock.wait(WRITES_LIMIT_MS)]);
  // The tap on an alarm may be told after the resume.
  if (hasAlarmRunSince(resumedMs)) {
    isReloading = false;
    return splashScreen.hide();
  }
  hashHistory.rename('');
  location.reload();
}
