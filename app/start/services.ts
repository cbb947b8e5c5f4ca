import { AccountManager } from '../utils/account/AccountManager';
import { Logger } from '../utils/base/Logger';
import { ZORV } from '../utils/base/ZORV';
import { DynValues } from '../utils/database/DynValues';
import { keyRows } from '../utils/database/sync/keyRows';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';
import { Scheduler } from '../utils/learning/Scheduler';
import { Localization } from '../utils/localization/Localization';
import { Analytics } from '../utils/native/Analytics';
import { AppsFlyer } from '../utils/native/AppsFlyer';
import { Notifications } from '../utils/native/Notifications';
import { Leaderboards } from '../utils/social/Leaderboards';
import { Tutorial } from '../utils/social/Tutorial';
import { SoundDownloader } from '../utils/sound/SoundDownloader';
import { SoundSynthesis } from '../utils/sound/SoundSynthesis';
import { BackgroundSynchronizer } from '../utils/sync/BackgroundSynchronizer';
import { DBSync } from '../utils/sync/DBSync';
import { LogManager } from '../utils/sync/LogManager';
import { savedForms } from '../utils/sync/savedForms';
import { askForMessage } from './askForMessage';
import { checkForContentUpdates, followUpgrades } from './contentUpdates';

/** What can wait does, so that the first screen has the processor for itself. */
const LATER_SERVICES_MS = 2500;

let later: ReturnType<typeof setTimeout> | undefined;

/** Once a page: these only begin to listen. */
export function prepareServices(): void {
  LogManager.init();
  Notifications.init();
  BackgroundSynchronizer.init();
  savedForms.init();
  Scheduler.init();
  followUpgrades();
  ZORV.on('credentialRefused', AccountManager.showPasswordChangedPopup);
  ZORV.on('app-paused', prepareForCopy);
}

/** Each time a course is open. None waits for another, and one that fails holds up no other. */
export function startServices({ withSync = true } = {}): void {
  const isFirstLaunch = LocalParams.isFirstLaunch();
  if (Device.isIOS) void Notifications.configureIOSNotifications();
  DBSync.init(withSync);
  void AccountManager.remindWhenSignedOut();
  void Notifications.refresh();
  void DynValues.refreshValues();
  if (!isFirstLaunch && Leaderboards.isGameServicesAvailableAndEnabled()) void Leaderboards.setupGameCenter(false);
  Analytics.init();
  Tutorial.init();
  void askForMessage(isFirstLaunch);
  if (Device.isAndroid && !Localization.LOCALIZED.B2B && AppsFlyer.hasPluginInstalled()) void AppsFlyer.init();
  clearTimeout(later);
  later = setTimeout(() => void startLaterServices(isFirstLaunch), LATER_SERVICES_MS);
}

async function startLaterServices(isFirstLaunch: boolean): Promise<void> {
  // A course switch may be under way. If it succeeds, the new course has its own turn.
  const turn = later;
  await ZORV.course.when();
  if (turn !== later) return;
  prepareForCopy();
  void SoundSynthesis.init();
  void SoundDownloader.init(isFirstLaunch);
  if (Device.isOnline() && !isFirstLaunch) void checkForContentUpdates();
}

/** A phone is copied while nobody uses it. What was done since it was put aside is keyed when it opens next. */
function prepareForCopy(): void {
  if (ZORV.isDbReady()) keyRows().catch((error) => Logger.error(`Some rows have no key yet: ${error}`));
}
