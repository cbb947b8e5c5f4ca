import { clock } from '../platform/clock';
import { splashScreen } from '../platform/splashScreen';
import { ZORV } from '../utils/base/ZORV';
import { CONST } from '../utils/constants/Constants';
import { DynValues } from '../utils/database/DynValues';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';
import { Session } from '../utils/learning/Session';
import { Localization } from '../utils/localization/Localization';
import { DynSTR } from '../utils/placeholders/DynSTR';
import { CachedVariable } from '../utils/variables/CachedVariable';
import { theme } from '../utils/variables/theme';
import { absence } from './absence';
import { restartPeriod, startPeriod, trackNumberAppUsages, updateAppTimeOnResume, updateDailyAppTimeOnResume } from './appTime';
import { startCountingActivity } from './browserActivity';
import { checkEvergreenMessagesOnce } from './evergreenMessages';
import { leadToWizard } from './leadToWizard';
import { setUpPush } from './pushMessages';

/** By then the home screen is there to show it. */
const REMINDER_AFTER_MS = 2000;
const CARDS_WORTH_AN_ACCOUNT = 30;

/** At the start, with each course switch, and after a sync that brought variables. */
export function onVariableLoaded(): void {
  theme.checkDarkMode();
  if (Device.isNativeShell) setUpPhone();
  else setUpBrowser();
  void trackNumberAppUsages();
  CachedVariable.setInPassing(CONST.VARIABLE.ORIGINAL_CONTAINER_APP, Localization.getOriginalAppVersion());
  if (Device.isWebPlatform) void leadToWizard();
  void remindOfSync();
}

function setUpPhone(): void {
  void setUpPush();
  if (!Session.isKeepSplashScreen && !absence.isReloading()) void splashScreen.hide();
  checkEvergreenMessagesOnce();
  if (!absence.isAway()) startPeriod();
  if (Device.isIOS) countStartOnDevice();
}

/** For all courses together, unlike the variable of the same name. */
function countStartOnDevice(): void {
  const key = CONST.TOTAL_APP_USAGES_VARIABLE;
  LocalParams.setParam(key, (Number(LocalParams.getParam(key)) || 0) + 1);
}

function setUpBrowser(): void {
  restartPeriod();
  startCountingActivity();
  void updateDailyAppTimeOnResume();
  void updateAppTimeOnResume();
}

async function remindOfSync(): Promise<void> {
  await clock.wait(REMINDER_AFTER_MS);
  const { SYNC_REMINDER } = CONST.TRIGGER_EVENTS;
  if (CachedVariable.get(CONST.VARIABLE.ALREADY_SYNC) || DynSTR.get_UserEmail() || LocalParams.getParam(SYNC_REMINDER)) return;
  if ((await DynValues.getNumberOfCardsKnown()) >= CARDS_WORTH_AN_ACCOUNT) ZORV.trigger(SYNC_REMINDER);
}
