import { UI } from '../base/UI';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { STR } from '../localization/STR';
import { DBSync } from '../sync/DBSync';

const NO_WARNING = 'noaskswitchwarning';
const MASK_MS = 60_000;

/** A sync under the mask, before or after a course switch. Resolves whatever became of it. */
export async function performAccountSynchronization({ showWarning = false, alsoInitialize = false } = {}): Promise<void> {
  if (!Device.isOnline()) return void UI.dialog({ message: STR.needConnectionForThisPage });
  if (showWarning && Device.isIOS && LocalParams.getParam(NO_WARNING) !== true) await warn();
  while (DBSync.syncing) await DBSync.whenFree();
  if (alsoInitialize) DBSync.init(false);
  UI.busy(STR.synchronizeInProgress, MASK_MS);
  await DBSync.syncNow({ forceSync: true });
  UI.idle();
}

function warn() {
  const tickBox = { label: STR.noAskAgain, onTick: (isTicked: boolean) => LocalParams.setParam(NO_WARNING, isTicked) };
  return UI.ask({ title: STR.appSwitchTitle, message: STR.appSwitchMsg, tickBox }, { isAwaited: true });
}
