import { followAppLife } from './appLife';
import { followLanguageChanges } from './conf/languageChange';
import { initLinks } from './conf/links';
import { followUnhandledErrors } from './conf/unhandledErrors';
import { openCourse } from './openCourse';
import { followParentPage, reportBlockedStorage, tellParentPage } from './parentPage';
import { loadSqlite } from './platform/sql/PageSqlite';
import { Router } from './routers/Router';
import { Device } from './utils/Device';
import { initDeviceUuid } from './utils/deviceUuid';
import { Localization } from './utils/Localization';
import { LocalParams } from './utils/LocalParams';
import { MediaQuery } from './utils/MediaQuery';
import { Analytics } from './utils/native/Analytics';
import { theme } from './utils/theme';
import { followMissingVoices } from './views/missingVoice';
import { NavFooterView } from './views/NavFooterView';
import { SideMenu } from './views/SideMenu';
import { showStartFailure } from './views/startFailure';

function prepareDevice(): void {
  theme.init();
  void Device.init();
  LocalParams.init();
  MediaQuery.init();
  Analytics.setup();
}

/** With the strings there, the first screen shows; the database opens beside it. */
async function start(): Promise<void> {
  followUnhandledErrors();
  reportBlockedStorage();
  prepareDevice();
  followParentPage();
  if (Device.isWeb) void loadSqlite();
  followAppLife();
  initLinks();
  SideMenu.init();
  NavFooterView.init();
  followMissingVoices();
  followLanguageChanges();
  Localization.on('STRLoaded', () => void openCourse());
  await Localization.init();
  Router.start();
  await initDeviceUuid();
  tellParentPage('app-loaded');
}

start().catch(showStartFailure);
