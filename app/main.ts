import { followAppLife } from './appLife';
import { followLanguageChanges } from './conf/languageChange';
import { initLinks } from './conf/links';
import { followUnhandledErrors } from './conf/unhandledErrors';
import { askForDatabase, openCourse } from './openCourse';
import { followParentPage, reportBlockedStorage, tellParentPage } from './parentPage';
import { lifecycle } from './platform/lifecycle';
import { loadSqlite } from './platform/sql/PageSqlite';
import { Router } from './routers/Router';
import { handleOpenURL } from './start/handleOpenURL';
import { prepareServices } from './start/services';
import { clearPlaySafeMechanism, setPlaySafeMechanism } from './start/watchdog';
import { CachedVariable } from './utils/CachedVariable';
import { Device } from './utils/Device';
import { DB } from './utils/database/DB';
import { Localization } from './utils/Localization';
import { LocalParams } from './utils/LocalParams';
import { MediaQuery } from './utils/MediaQuery';
import { Analytics } from './utils/native/Analytics';
import { theme } from './utils/theme';
import { ZORV } from './utils/ZORV';
import { followMissingVoices } from './views/missingVoice';
import { NavFooterView } from './views/NavFooterView';
import { followNotSaved } from './views/notSavedNotice';
import { SideMenu } from './views/SideMenu';
import { showStartFailure } from './views/startFailure';

/** With the strings there, the first screen shows; the database opens beside it. */
async function init(): Promise<void> {
  watchForFailures();
  prepareDevice();
  loadEngine();
  followTheOutside();
  prepareFrame();
  prepareServices();
  followCourse();
  await Localization.init();
  Router.start();
}

function watchForFailures(): void {
  followUnhandledErrors();
  followNotSaved();
  reportBlockedStorage();
  setPlaySafeMechanism();
}

function prepareDevice(): void {
  theme.init();
  void Device.init();
  LocalParams.init();
  MediaQuery.init();
  Analytics.setup();
}

/** A browser's database engine travels while the strings do. */
function loadEngine(): void {
  if (Device.isWeb) loadSqlite().catch((error) => showStartFailure('download', error));
}

function followTheOutside(): void {
  followParentPage();
  followAppLife();
  lifecycle.onOpenedByLink(handleOpenURL);
}

function prepareFrame(): void {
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
  CachedVariable.on('loaded', onVariableLoaded);
  DB.on('takenOver', () => void askForDatabase());
}

/** Also after a sync that brought variables. */
function onVariableLoaded(): void {
  theme.checkDarkMode();
}

function giveUp(error: unknown): void {
  clearPlaySafeMechanism();
  showStartFailure('download', error);
}

// The site is told after a failure too: its own loading sign would hide what the app says about it.
void init()
  .catch(giveUp)
  .then(() => tellParentPage('app-loaded'));
