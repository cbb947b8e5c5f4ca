import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';

const { EVENT_APP_SWITCH_STARTED: STARTED, EVENT_APP_SWITCH_ENDED: ENDED } = CONST.TRIGGER_EVENTS;

/** What the device notes of a course switch, for the next start. The companion site's frame notes nothing. */
export const switchMarkers = {
  /** Call it while the course that is left is still the active one. */
  open(): void {
    if (Device.isWebPlatform) return;
    setPreviousAppInfo();
    LocalParams.removeParam(ENDED);
    LocalParams.setParam(STARTED, true);
  },

  close(): void {
    if (!Device.isWebPlatform) LocalParams.setParam(ENDED, true);
  },

  areOpen: (): boolean => !Device.isWebPlatform && LocalParams.getParam(STARTED) === true && LocalParams.getParam(ENDED) !== true,

  /** The next start goes to the course that is active now. */
  keepActiveCourse(): void {
    if (!Device.isWebPlatform) LocalParams.setUserCurrentLeaningLang(Localization.getAppVersion());
  },
};

function setPreviousAppInfo(): void {
  const { LANGUAGE_ORIGINAL, TYPE_VERSION } = Localization.LOCALIZED;
  const previous = {
    previous_app: Localization.getAppVersion(),
    previous_original: LANGUAGE_ORIGINAL,
    previous_ui: Localization.getLoadedTranslationLang(),
    previous_db: `zorvDB_${Localization.getAppVersion()}`,
    previous_type: TYPE_VERSION ?? undefined,
  };
  LocalParams.setParam(CONST.SWITCH_APPS.PREVIOUS_APP, JSON.stringify(previous));
}
