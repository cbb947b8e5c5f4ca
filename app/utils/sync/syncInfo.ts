import { Logger } from '../base/Logger';
import { Util } from '../base/Util';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { DynSTR } from '../placeholders/DynSTR';
import { iOSFallbackUuid } from '../variables/deviceUuid';
import type { SyncInfo } from './TableSync';

const SHORTEST_DEVICE_ID = 5;

/** The account, the course and the device, as they are now. */
export const syncInfo = async (course: string): Promise<SyncInfo> => ({
  userEmail: DynSTR.get_UserEmail(),
  course,
  userLanguage: DynSTR.get_translationLngCode(),
  appName: DynSTR.get_AppName(),
  userAgent: navigator.userAgent,
  zorv_version: DynSTR.get_ZorvVersion(true),
  lng: DynSTR.get_originalLngCode(),
  build_number: Localization.LOCALIZED.BUILD_NUMBER,
  device_capabilities: CONST.DEVICE_CAPABILITIES,
  device_uuid: doubleCheckDeviceIdentifier(),
  ...(Device.isNativeShell ? await ofPhone() : ofBrowser()),
});

function doubleCheckDeviceIdentifier(): string | undefined {
  if ((Device.generatedUuid?.length ?? 0) < SHORTEST_DEVICE_ID) Logger.error('Error getting the device uuid');
  if (Device.isIOS) Device.generatedUuid ??= iOSFallbackUuid();
  return Device.generatedUuid;
}

const ofPhone = async () => ({
  device_platform: DynSTR.get_DevicePlatform(),
  device_version: Device.getDeviceVersion(),
  device_name: Device.deviceModel,
  device_permissions: Device.isAndroid ? (Device.permissions ?? (await Util.listAllPermissions().catch(() => 'N/A'))) : undefined,
});

const ofBrowser = () =>
  Device.isWebPlatform
    ? { device_platform: 'web-platform', web_platform_user: Util.getParameterByName('user').toLowerCase() }
    : { device_platform: 'web' };
