import { clock } from '../../platform/clock';
import { isUserLoggedIn } from '../account/isUserLoggedIn';
import type { DialogText } from '../base/DialogParams';
import { UI } from '../base/UI';
import { ZORV } from '../base/ZORV';
import { Device } from '../device/Device';
import { getAvailableAppsInfoWithLabels } from './courseList';
import { performAccountSynchronization } from './performAccountSynchronization';
import { fetchAndStoreUserApps, restoreAppsInfo } from './restoreAppsInfo';
import { switchEvents } from './switchEvents';
import { switchTo, tryAppSwitch } from './switchFlow';
import { getOrSetLocalAppsInfo, hasExistingAppsInfo } from './userApps';

const HOME_AFTER_MS = 1200;

/** The way to another course, and the record of the learner's courses. What the first screen needs loads it with `import()`. */
export const SwitchAppUtils = Object.assign(switchEvents, {
  tryAppSwitch,
  switchTo,
  performAccountSynchronization,
  isUserLoggedIn,
  getAvailableAppsInfoWithLabels,
  getOrSetLocalAppsInfo,
  hasExistingAppsInfo,
  fetchAndStoreUserApps,

  /** Only an iPhone asks the server for the account's courses. Rejects when that fails. */
  async fetchExistingAppsInfo(): Promise<void> {
    if (Device.isIOS) await restoreAppsInfo();
  },

  /** For a link of the companion site that is meant for another course: tells so, and leaves the site. */
  async showWrongTargetAppMessage(message: DialogText): Promise<void> {
    await UI.dialog({ message });
    document.getElementById('sideitem_about')?.click();
    await clock.wait(HOME_AFTER_MS);
    ZORV.trigger('gotoURL', 'index');
  },
});
