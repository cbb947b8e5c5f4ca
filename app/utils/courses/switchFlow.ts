import { isUserLoggedIn } from '../account/isUserLoggedIn';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { Session } from '../learning/Session';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { DynSTR } from '../placeholders/DynSTR';
import { DBSync } from '../sync/DBSync';
import { askToChangeAccount } from './askToChangeAccount';
import { editionOf, isLiteBuild } from './editions';
import { performAccountSynchronization } from './performAccountSynchronization';
import { SwitchError } from './SwitchError';
import { switchEvents } from './switchEvents';
import { switchOriginalAppOrLanguage } from './switchOriginalAppOrLanguage';
import { tellFailure } from './tellFailure';
import { noteActiveCourse } from './userApps';

const SYNC_WAIT_MASK_MS = CONST.SYNC_TIMEOUT + 5000;

const underWay = new Map<string, Promise<void>>();

/** Saves the progress, switches, and settles the account. Resolves when all that has ended, in whichever course. */
export function tryAppSwitch(course: string): Promise<void> {
  // A second tap joins the first.
  if (!underWay.has(course)) underWay.set(course, leaveFor(course));
  return underWay.get(course)!;
}

async function leaveFor(course: string): Promise<void> {
  Session.isLeavingCourse = true;
  try {
    await saveAndSwitch(course);
  } finally {
    underWay.delete(course);
    Session.isLeavingCourse = underWay.size > 0;
  }
}

async function saveAndSwitch(course: string): Promise<void> {
  // The question about the account of an earlier switch may still wait for its turn.
  if (Session.isSwitchingBetweenApps || DBSync.isOnHold) return;
  if (DBSync.syncing) return void UI.dialog({ message: STR.error2SyncSameTime });
  if (isUserLoggedIn()) {
    // The device's copy is what the next course takes its address from.
    await DynSTR.set_UserEmail(DynSTR.get_UserEmail());
    if (Device.isOnline()) await performAccountSynchronization({ showWarning: true });
  }
  if (course && course !== Localization.getAppVersion()) await switchTo(course, isLiteBuild());
}

/** Switches as soon as no sync runs, without one of its own. */
export async function switchTo(course: string, isFullEdition = false): Promise<void> {
  if (DBSync.syncing) UI.busy(STR.synchronizeInProgress, SYNC_WAIT_MASK_MS);
  while (DBSync.syncing) await DBSync.whenFree();
  if (Session.isSwitchingBetweenApps) return;
  if (editionOf(course, isFullEdition) === Localization.getAppVersion()) return UI.idle();
  DBSync.isOnHold = true;
  if (await commitSwitch(course, isFullEdition)) await askToChangeAccount(isFullEdition);
}

/** Answers whether the new course is the active one. Then the mask and the hold on the sync are left to the account question. */
async function commitSwitch(course: string, isFullEdition: boolean): Promise<boolean> {
  const left = Localization.getAppVersion();
  Session.isSwitchingBetweenApps = true;
  UI.busy(STR.whileLoadingCaption);
  try {
    await noteActiveCourse();
    await switchOriginalAppOrLanguage(course, { isFullEdition, takeOver: true });
  } catch (error) {
    if (Localization.getAppVersion() === left) return fail(error);
    Logger.error(`APP_SWITCH: the course is switched, but: ${error}`);
  }
  Localization.once('STRSuccess', () => {
    Session.isSwitchingBetweenApps = false;
    switchEvents.trigger('APPChangeRefreshUI');
  });
  Localization.announceStrings();
  return true;
}

function fail(error: unknown): false {
  Session.isSwitchingBetweenApps = false;
  DBSync.isOnHold = false;
  UI.idle();
  tellFailure(error);
  if (!SwitchError.has(error, 'offline')) switchEvents.trigger('AppSwitchFailure');
  switchEvents.trigger('AppSwitchGenericFailure');
  return false;
}
