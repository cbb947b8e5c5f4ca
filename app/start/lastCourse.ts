import { Logger } from '../utils/base/Logger';
import { switchMarkers } from '../utils/courses/switchMarkers';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';
import { Localization } from '../utils/localization/Localization';
import { STR } from '../utils/localization/STR';
import { DialogBox } from '../views/shell/DialogBox';

let state: 'starting' | 'returning' | 'settled' = 'starting';

/** The course that was used last, if it is not the active one. */
function otherCourse(): string | undefined {
  const course = Device.isWebPlatform ? null : LocalParams.getUserCurrentLeaningLang();
  return course && course !== Localization.getAppVersion() ? course : undefined;
}

/** The app starts in the build's course, and goes from there to the one that was used last. */
export const lastCourse = {
  /** Until the return has ended, nobody knows which course this run belongs to. */
  isDue: (): boolean => state === 'returning' || (state === 'starting' && otherCourse() !== undefined),

  /** Once a page, when the build's course is open. Answers whether there was a way to go. */
  async settle(): Promise<boolean> {
    if (state !== 'starting') return false;
    const course = otherCourse();
    state = 'returning';
    if (course) await goBack(course);
    state = 'settled';
    checkForDataIntegrity();
    return course !== undefined;
  },
};

async function goBack(course: string): Promise<void> {
  try {
    await (await import('../utils/courses/returnToCourse')).returnToCourse(course);
  } catch (error) {
    Logger.error(`The way to the last course was not loaded: ${error}`);
    void DialogBox.show({ title: STR.appSwitchErrorTitle, message: STR.unavailableErrorMsg });
  }
}

/**
 * A switch stores its course once the database is open. So where one was interrupted, the return has led to the right course:
 * the previous one until that moment, the new one from then on. Only the markers are left to close.
 */
function checkForDataIntegrity(): void {
  if (!switchMarkers.areOpen()) return;
  Logger.info(`APP_SWITCH: an interrupted switch ends in ${Localization.getAppVersion()}`);
  switchMarkers.close();
}
