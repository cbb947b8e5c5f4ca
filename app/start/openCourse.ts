import { DatabaseError } from '../platform/sql/DatabaseError';
import { canHoldTab } from '../platform/sql/holdTab';
import { forgetPerson } from '../utils/account/forgetPerson';
import { Logger } from '../utils/base/Logger';
import { Util } from '../utils/base/Util';
import { ZORV } from '../utils/base/ZORV';
import { CONST } from '../utils/constants/Constants';
import { DB } from '../utils/database/DB';
import { BrowserRejection } from '../utils/database/opening/BrowserRejection';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';
import { Localization } from '../utils/localization/Localization';
import { STR } from '../utils/localization/STR';
import { CachedVariable } from '../utils/variables/CachedVariable';
import { initDeviceUuid } from '../utils/variables/deviceUuid';
import { DialogBox } from '../views/shell/DialogBox';
import { hideStartFailure, showStartFailure } from '../views/shell/startFailure';
import { lastCourse } from './lastCourse';
import { onVariableLoaded } from './onVariableLoaded';
import { tellParentPage } from './parentPage';
import { startServices } from './services';
import { clearPlaySafeMechanism, setPlaySafeMechanism } from './watchdog';
import { initWebPlatform, offerLatestContent } from './webPlatform';

const { USER_EMAIL } = CONST.VARIABLE;
const EXAM_WIZARD = 'startwizard/after/20';

/** Opens the active course, and again with every course switch. Screens that need it wait for "dbIsReady". */
export async function openCourse(options?: { takeOver: boolean }): Promise<void> {
  setPlaySafeMechanism();
  ZORV.course.close();
  let hasReturned: boolean;
  try {
    // Side by side, so that the course's file is asked for before the first screen takes the processor.
    await Promise.all([DB.init(options), initDeviceUuid().catch((error) => Logger.error(`The device has no identifier: ${error}`))]);
    await CachedVariable.init();
    // The return has time limits of its own.
    if (lastCourse.isDue()) clearPlaySafeMechanism();
    hasReturned = await lastCourse.settle();
    await (Device.isWebPlatform ? initWebPlatform() : takeAccountOfDevice());
  } catch (error) {
    clearPlaySafeMechanism();
    return explainFailure(error);
  }
  clearPlaySafeMechanism();
  if (hasReturned) onVariableLoaded();
  dbIsReady({ startsWizard: hasReturned && needsExamWizard() });
}

/** A device has one account. A course that kept an address of its own would undo a log-out, or send it with another's token. */
async function takeAccountOfDevice(): Promise<void> {
  const email = LocalParams.getParam(USER_EMAIL) || undefined;
  const earlier = CachedVariable.get(USER_EMAIL);
  if (email === earlier) return;
  try {
    if (earlier) await forgetPerson();
    await (email ? CachedVariable.set(USER_EMAIL, email) : CachedVariable.remove(USER_EMAIL));
  } catch (error) {
    Logger.error(`The course keeps its earlier account, until it opens next: ${error}`);
    CachedVariable.clearCacheAndSetForName(USER_EMAIL, email ?? '');
  }
}

const needsExamWizard = () => Device.isIOS && Localization.isExam() && !CachedVariable.get('wizard-shown');

function dbIsReady({ startsWizard }: { startsWizard: boolean }): void {
  hideStartFailure();
  void Util.getCurrentJokerBreaks();
  ZORV.course.open();
  ZORV.trigger('dbIsReady');
  startServices({ withSync: !startsWizard });
  if (startsWizard) ZORV.trigger('gotoURL', EXAM_WIZARD);
  if (Device.isWebPlatform) void offerLatestContent();
}

async function explainFailure(error: unknown): Promise<void> {
  if (error instanceof DatabaseError && error.code === 'otherTab') return void askForDatabase();
  showStartFailure(error instanceof BrowserRejection ? 'browser' : 'database', error);
  if (error instanceof BrowserRejection) await rejectBrowser(error);
}

/** The site takes the frame away when it is told, so the offer of the phone's app comes first. */
async function rejectBrowser({ message, offersApp }: BrowserRejection): Promise<void> {
  try {
    if (offersApp) await (await import('../views/shell/UrlUtils')).UrlUtils.processBrowserRejection();
  } finally {
    tellParentPage(message);
  }
}

let isReopening = false;

/** Another page has written. When it has gone, the course opens anew without a word. */
export async function reopenCourse(): Promise<void> {
  if (!canHoldTab()) return askForDatabase();
  if (isReopening) return;
  isReopening = true;
  await openCourse().finally(() => (isReopening = false));
}

/** One tab at a time keeps what the learner does. The learner says which. */
async function askForDatabase(): Promise<void> {
  await DialogBox.show({ title: STR.otherTabTitle, message: STR.otherTabMsg, btnOK: STR.useThisTab });
  await openCourse({ takeOver: true });
}
