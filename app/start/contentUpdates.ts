import { clock } from '../platform/clock';
import { hashHistory } from '../platform/hashHistory';
import { ZORV } from '../utils/base/ZORV';
import { UpdateUtils } from '../utils/courses/UpdateUtils';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';
import { Session } from '../utils/learning/Session';
import { Localization } from '../utils/localization/Localization';
import { CachedVariable } from '../utils/variables/CachedVariable';

const SOUND_CHECK_PAUSE_MS = 60_000;
const COURSE_SWITCH_MS = 5000;

let lastCheckTime = Number.NEGATIVE_INFINITY;

/** A new version of the app may go with newer content than it has on board. */
export function followUpgrades(): void {
  Localization.on('forceDBReloadDueToUpgrade', () => {
    if (Device.isOnline()) void ZORV.course.when().then(() => checkForContentUpdates(true));
  });
}

/** Offers newer content, which brings its sounds along. Without any, only the sounds are checked. */
export async function checkForContentUpdates(force = false): Promise<void> {
  const course = Localization.getAppVersion();
  const contentDateMs = await UpdateUtils.canPerformContentUpdate(force);
  // The answer is about the course that was asked for.
  if (contentDateMs !== undefined && (Session.isSwitchingBetweenApps || course !== Localization.getAppVersion())) return;
  if (contentDateMs === undefined) {
    ZORV.trigger('UPDATE_CHECK_DONE');
    await checkSoundVersion();
  } else await UpdateUtils.offerContentUpdate(contentDateMs);
}

async function checkSoundVersion(): Promise<void> {
  // A browser plays the sounds from the server.
  if (Device.isWeb) return;
  const course = Localization.getAppVersion();
  if (!LocalParams.getUserCurrentLeaningLang()) LocalParams.setUserCurrentLeaningLang(course);
  // An iPhone is about to return to the course that was learned last, whose start makes the check.
  if (Device.isIOS && LocalParams.getUserCurrentLeaningLang() !== course) return;
  if (Math.abs(clock.now() - lastCheckTime) < SOUND_CHECK_PAUSE_MS || isInStartWizard()) return;
  if (Session.isSwitchingBetweenApps) await clock.wait(COURSE_SWITCH_MS);
  if (Session.isSwitchingBetweenApps) return;
  lastCheckTime = clock.now();
  await UpdateUtils.checkIfNeedToUpdateSoundVersion({ isContentSwitch: false, askFirst: true });
}

const isInStartWizard = () => CachedVariable.get('wizard-shown') !== true && hashHistory.route().includes('startwizard');
