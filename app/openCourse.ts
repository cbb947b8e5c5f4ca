import { tellParentPage } from './parentPage';
import { clock } from './platform/clock';
import { DatabaseError } from './platform/sql/DatabaseError';
import { CachedVariable } from './utils/CachedVariable';
import { CONST } from './utils/Constants';
import { BrowserRejection } from './utils/database/build/BrowserRejection';
import { DB } from './utils/database/DB';
import { DynValues } from './utils/database/DynValues';
import { SoundDownloader } from './utils/SoundDownloader';
import { SoundSynthesis } from './utils/SoundSynthesis';
import { STR } from './utils/STR';
import { theme } from './utils/theme';
import { ZORV } from './utils/ZORV';
import { DialogBox } from './views/DialogBox';
import { showStartFailure } from './views/startFailure';

/** What can wait does, so that the first screen has the processor for itself. */
const LATER_SERVICES_MS = 2500;
/** A phone's database that has not opened by then will not open at all. */
const OPENING_LIMIT_MS = 30_000;

/** Runs after every load of the variables: at the start, after a course switch, after a sync that brought some. */
CachedVariable.on('loaded', () => theme.choose(CachedVariable.get(CONST.DARK_MODE_ENABLED_VARIABLE)));
DB.on('takenOver', () => void askForDatabase());

/** Opens the active course, and again with every course switch. Screens that need it wait for "dbIsReady". */
export async function openCourse(options?: { takeOver: boolean }): Promise<void> {
  const watchdog = setTimeout(() => showStartFailure('the database does not open'), OPENING_LIMIT_MS);
  try {
    ZORV.course.close();
    await DB.init(options).finally(() => clearTimeout(watchdog));
    await CachedVariable.init();
    ZORV.course.open();
    ZORV.trigger('dbIsReady');
    await DynValues.refreshValues();
    await startLaterServices();
  } catch (error) {
    if (error instanceof DatabaseError && error.code === 'otherTab') await askForDatabase();
    else if (error instanceof BrowserRejection) tellParentPage(error.message);
    else showStartFailure(error);
  }
}

async function startLaterServices(): Promise<void> {
  await clock.wait(LATER_SERVICES_MS);
  void SoundSynthesis.init();
  SoundDownloader.init();
}

/** One tab at a time keeps what the learner does. The learner says which. */
async function askForDatabase(): Promise<void> {
  await DialogBox.show({ title: STR.otherTabTitle, message: STR.otherTabMsg, btnOK: STR.useThisTab });
  await openCourse({ takeOver: true });
}
