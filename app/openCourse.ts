import { tellParentPage } from './parentPage';
import { DatabaseError } from './platform/sql/DatabaseError';
import { startServices } from './start/services';
import { clearPlaySafeMechanism, setPlaySafeMechanism } from './start/watchdog';
import { initWebPlatform, offerLatestContent } from './start/webPlatform';
import { CachedVariable } from './utils/CachedVariable';
import { Device } from './utils/Device';
import { BrowserRejection } from './utils/database/build/BrowserRejection';
import { DB } from './utils/database/DB';
import { initDeviceUuid } from './utils/deviceUuid';
import { Logger } from './utils/Logger';
import { STR } from './utils/STR';
import { Util } from './utils/Util';
import { ZORV } from './utils/ZORV';
import { DialogBox } from './views/DialogBox';
import { hideStartFailure, showStartFailure } from './views/startFailure';

/** Opens the active course, and again with every course switch. Screens that need it wait for "dbIsReady". */
export async function openCourse(options?: { takeOver: boolean }): Promise<void> {
  setPlaySafeMechanism();
  ZORV.course.close();
  try {
    await initDeviceUuid().catch((error) => Logger.error(`The device has no identifier: ${error}`));
    await DB.init(options);
    await CachedVariable.init();
    if (Device.isWebPlatform) await initWebPlatform();
  } catch (error) {
    clearPlaySafeMechanism();
    return explainFailure(error);
  }
  clearPlaySafeMechanism();
  dbIsReady();
}

function dbIsReady(): void {
  hideStartFailure();
  void Util.getCurrentJokerBreaks();
  ZORV.course.open();
  ZORV.trigger('dbIsReady');
  startServices();
  if (Device.isWebPlatform) void offerLatestContent();
}

async function explainFailure(error: unknown): Promise<void> {
  if (error instanceof DatabaseError && error.code === 'otherTab') return askForDatabase();
  if (error instanceof BrowserRejection) tellParentPage(error.message);
  showStartFailure(error instanceof BrowserRejection ? 'browser' : 'database', error);
}

/** One tab at a time keeps what the learner does. The learner says which. */
export async function askForDatabase(): Promise<void> {
  await DialogBox.show({ title: STR.otherTabTitle, message: STR.otherTabMsg, btnOK: STR.useThisTab });
  await openCourse({ takeOver: true });
}
