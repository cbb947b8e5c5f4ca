import { CONST } from '../../constants/Constants';
import { Device } from '../../device/Device';
import { LocalParams } from '../../device/LocalParams';
import { Localization } from '../../localization/Localization';
import { courseVersion } from './loadedContent';

const OWN_FILE = 'hasOwnDatabase';

/**
 * Each course has a database of its own, which its lite and its full edition share. In a browser each is named after its course,
 * since builds of several courses can lie on one host.
 */
export function databaseName(): string {
  const course = Localization.getGeneralAppVersion();
  return keepsPlainName(course) ? 'zorvDB' : `zorvDB_${course}`;
}

/** On a phone, one course has the file that was there before an app had several. */
function keepsPlainName(course: string): boolean {
  const platform = Device.getPlatform();
  if (platform === 'android') return course === Localization.getOriginalAppVersion().replace(/-lite$/, '');
  return platform === 'ios' && Localization.isContainerApp() && !hasOwnFile(course);
}

/** One version gave the container course a file under its own name. The next import overwrites that version, so it is noted. */
function hasOwnFile(course: string): boolean {
  const isThatVersion = Number(LocalParams.getContentVersionNumber()) === CONST.ZORV_IOS_APPS_MERGE_HISTORICAL_VERSION;
  if (isThatVersion && !courseVersion(course)) LocalParams.setAppSpecificParam(OWN_FILE, course, true);
  return LocalParams.getAppSpecificParam(OWN_FILE, course) === true;
}
