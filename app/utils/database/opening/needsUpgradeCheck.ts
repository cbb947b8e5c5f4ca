import { CONST } from '../../constants/Constants';
import { Device } from '../../device/Device';
import { LocalParams } from '../../device/LocalParams';
import { courseVersion, offeredContent } from './loadedContent';

/** Whether a phone has to look for newer content after this start. Ask before the import, which notes the new version. */
export function needsUpgradeCheck(): boolean {
  if (!Device.isNativeShell) return false;
  const { course, version } = offeredContent();
  const ofCourse = courseVersion(course);
  if (!ofCourse && version === CONST.ZORV_IOS_APPS_SUBSCRIPTION_HISTORICAL_VERSION) return true;
  const found = [LocalParams.getContentVersionNumber(), ofCourse];
  return found.some((before) => before && CONST.doesCurrentVersionApplyForDBReloadOrForcedUpgrade(before, version));
}
