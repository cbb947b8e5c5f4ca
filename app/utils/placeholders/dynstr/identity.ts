import { Util } from '../../base/Util';
import { CONST } from '../../constants/Constants';
import { exportDateParam } from '../../database/opening/exportDate';
import { Device } from '../../device/Device';
import { LocalParams } from '../../device/LocalParams';
import { Localization } from '../../localization/Localization';
import { CachedVariable } from '../../variables/CachedVariable';

// What the app is called, and which one this is.

const { SOUNDS_VERSION, NO_SOUNDS } = CONST.VARIABLE;

export const get_Version = (): string => Localization.LOCALIZED.VERSION;

/** The course with its variant, without "-lite". */
export const _getOriginalPlusVersion = (): string => Localization.getGeneralAppVersion();

/** By the system, so that a phone's browser counts as the phone. */
export const get_DevicePlatform = () => (Device.isIOS ? 'iOS' : Device.isAndroid ? 'Android' : 'web');

/** The name under which servers know the app: "zorv_es", on an iPhone "zorv_fr_es". */
export const get_AppName = (): string =>
  `zorv_${Device.isIOS ? `${Localization.getLoadedTranslationLang()}_` : ''}${Localization.getGeneralAppVersion()}`;

export const getStoreAppType = () => (Localization.LOCALIZED.LITE_VERSION ? 'LITE' : 'PAID');
export const getPlainTextApplicationName = () => 'Kavatrilo';
/** The credits line on the pages of branded editions. */
export const getCustomCreditsSection = () => 'powered by';

/** Versions of the app, its sounds and its content, as markup: "11.17 (fr-es) - sounds : 11.17<br/> (build: 2025-06-04)". */
export function get_ZorvVersion(ignoreContentVersion = false): string {
  const language = Localization.isExam() ? '' : `${Localization.getLoadedTranslationLang()}-`;
  const version = `${get_Version()} (${language}${Localization.getAppVersion()}) - sounds : ${soundsVersion()}`;
  const built = Util.getBuildNumber(Localization.LOCALIZED);
  if (!built) return version;
  const published = ignoreContentVersion ? '' : contentDate();
  return `${version}<br/> (build: ${built})${published && `<br/> (content: ${published})`}`;
}

function soundsVersion(): string {
  const onDevice = LocalParams.getSoundsVersionNumber(Device.isIOS ? undefined : Localization.getGuestCourseId());
  const version = `${(onDevice && Device.isIOS ? CachedVariable.get(SOUNDS_VERSION) : onDevice) || NO_SOUNDS}`;
  return Number.isNaN(Number(version)) && !version.includes('-lite') ? NO_SOUNDS : version;
}

function contentDate(): string {
  const onDevice = LocalParams.getParam(exportDateParam(Localization.getGeneralAppVersion()));
  const exportedMs = Number(onDevice || CachedVariable.get(CONST.ZORV_CONTENT_EXPORT_DATE));
  return exportedMs ? Util.dateForMySQL(new Date(exportedMs)) : '';
}
