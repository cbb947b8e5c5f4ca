import { hashHistory } from '../platform/hashHistory';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';

/** A phone starts in the wizard until the learner has been through it. A browser starts at home, which has a link to it. */
export function beginInWizard(): void {
  const isDue = Device.isNativeShell && LocalParams.isFirstLaunch() && !LocalParams.isTakingScreenshots();
  if (isDue && !hashHistory.route().includes('startwizard')) hashHistory.rename('startwizard/after/0');
}
