import { shell } from '../../platform/shell';
import { Util } from '../base/Util';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';

const KEY = 'zorv_device_uuid';

/** Made at the first need, and never changed afterwards. */
function randomPart(): string {
  const stored = LocalParams.getParam(KEY);
  if (typeof stored === 'string') return stored;
  const made = Util.getUuid(10);
  LocalParams.setParam(KEY, made);
  return made;
}

export const iOSFallbackUuid = (): string => `IOS_${randomPart()}`;

/** Tells this installation from the learner's others. Android gives all apps of a phone one identifier, a browser none. */
export async function initDeviceUuid(): Promise<void> {
  const identifier = (await shell.deviceInfo())?.identifier;
  if (Device.isWeb) Device.generatedUuid = `${Localization.getAppVersion()}_${randomPart()}`;
  else if (Device.isIOS) Device.generatedUuid = identifier || iOSFallbackUuid();
  else Device.generatedUuid = `${identifier}_${randomPart()}`;
}
