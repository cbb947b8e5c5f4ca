import { followLanguageChanges } from './conf/languageChange';
import { initLinks } from './conf/links';
import { followUnhandledErrors } from './conf/unhandledErrors';
import { loadSqlite } from './platform/sql/PageSqlite';
import { Router } from './routers/Router';
import { followAppLife } from './start/appLife';
import { fillUI } from './start/fillUI';
import { beginInWizard } from './start/firstLaunch';
import { lastCourse } from './start/lastCourse';
import { followLaunchRequests } from './start/launchRequests';
import { onVariableLoaded } from './start/onVariableLoaded';
import { openCourse, reopenCourse } from './start/openCourse';
import { followParentPage, reportBlockedStorage, tellParentPage } from './start/parentPage';
import { followNotificationTaps } from './start/pushMessages';
import { prepareServices } from './start/services';
import { clearPlaySafeMechanism, detectShellNotResponding, setPlaySafeMechanism, startAnewWhenShownAgain } from './start/watchdog';
import { ZORV } from './utils/base/ZORV';
import { DB } from './utils/database/DB';
import { Device } from './utils/device/Device';
import { LocalParams } from './utils/device/LocalParams';
import { MediaQuery } from './utils/device/MediaQuery';
import { Localization } from './utils/localization/Localization';
import { Analytics } from './utils/native/Analytics';
import { CachedVariable } from './utils/variables/CachedVariable';
import { theme } from './utils/variables/theme';
import { followMissingVoices } from './views/shell/missingVoice';
import { NavFooterView } from './views/shell/NavFooterView';
import { followNotSaved } from './views/shell/notSavedNotice';
import { SideMenu } from './views/shell/SideMenu';
import { showStartFailure } from './views/shell/startFailure';

/** With the strings there, the first screen shows; the database opens beside it. */
async function init(): Promise<void> {
  watchForFailures();
  prepareDevice();
  followTheOutside();
  prepareFrame();
  prepareServices();
  followCourse();
  await Localization.init();
  loadEngine();
  beginInWizard();
  Router.start();
}

function watchForFailures(): void {
  followUnhandledErrors();
  followNotSaved();
  reportBlockedStorage();
  setPlaySafeMechanism();
  startAnewWhenShownAgain();
  void detectShellNotResponding();
}

function prepareDevice(): void {
  theme.init();
  void Device.init();
  LocalParams.init();
  MediaQuery.init();
  void Analytics.setup();
}

/** A browser's database engine comes after the strings: the first screen needs them, and would wait behind it. */
function loadEngine(): void {
  if (Device.isWeb) loadSqlite().catch((error) => showStartFailure('download', error));
}

function followTheOutside(): void {
  followParentPage();
  followAppLife();
  followLaunchRequests();
  followNotificationTaps();
}

function prepareFrame(): void {
  fillUI();
  initLinks();
  SideMenu.init();
  NavFooterView.init();
  followMissingVoices();
  followLanguageChanges();
}

/** All of these come again with a course switch. */
function followCourse(): void {
  Localization.on('STRLoaded', () => {
    void openCourse();
    ZORV.trigger('STRLoaded');
  });
  Localization.on('STRChanged', () => ZORV.trigger('STRChanged'));
  CachedVariable.on('loaded', () => lastCourse.isDue() || onVariableLoaded());
  DB.on('takenOver', () => void reopenCourse());
}

function giveUp(error: unknown): void {
  clearPlaySafeMechanism();
  showStartFailure('download', error);
}

// Not from the script's top level, where the first stack trace that is taken has the browser parse the whole script again.
// The site is told after a failure too: its own loading sign would hide what the app says about it.
void Promise.resolve()
  .then(init)
  .catch(giveUp)
  .then(() => tellParentPage('app-loaded'));
