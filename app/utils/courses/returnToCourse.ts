import { DatabaseError } from '../../platform/sql/DatabaseError';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { Session } from '../learning/Session';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { DBSync } from '../sync/DBSync';
import { isBuilt } from './editions';
import { switchMarkers } from './switchMarkers';
import { switchOriginalAppOrLanguage } from './switchOriginalAppOrLanguage';
import { tellFailure } from './tellFailure';

/** At the start, from the build's course to the one that was used last. When that fails, the next start tries again. */
export async function returnToCourse(course: string): Promise<void> {
  const own = Localization.getAppVersion();
  Logger.info(`APP_SWITCH: handle the app reload, current app should be ${course} instead of ${own}`);
  Session.isSwitchingBetweenApps = DBSync.isOnHold = true;
  Localization.trigger('AppSwitchAppReloadStarted');
  try {
    await switchOrAskForTab(course, own.includes('-lite') && !course.includes('-lite'));
  } catch (error) {
    if (!isBuilt(course)) switchMarkers.keepActiveCourse();
    tellFailure(error);
  }
  Session.isSwitchingBetweenApps = DBSync.isOnHold = false;
  Localization.trigger('AppSwitchAppReloadEnded');
}

async function switchOrAskForTab(course: string, isFullEdition: boolean): Promise<void> {
  const attempt = (takeOver: boolean) => {
    UI.busy(STR.whileLoadingCaption);
    return switchOriginalAppOrLanguage(course, { isFullEdition, isAppReload: true, takeOver }).finally(UI.idle);
  };
  try {
    await attempt(false);
  } catch (error) {
    if (!(error instanceof DatabaseError && error.code === 'otherTab')) throw error;
    await UI.dialog({ title: STR.otherTabTitle, message: STR.otherTabMsg, btnOK: STR.useThisTab });
    await attempt(true);
  }
}
