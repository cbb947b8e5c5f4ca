import { shell } from '../../../platform/shell';
import { CONST } from '../../constants/Constants';
import { Device } from '../../device/Device';
import { Localization } from '../../localization/Localization';
import { STR } from '../../localization/STR';

// How stores and invitations know the app on this phone. In a browser all of it is empty.

/** Empty too when the phone does not tell. */
export const getAppPackage = async (): Promise<string> => (await shell.appInfo().catch(() => null))?.id ?? '';

/** What a list of the course's record says of the installed package. */
async function ofThisPackage(entries: Record<string, string>[]): Promise<string | undefined> {
  const name = await getAppPackage();
  return entries.find((entry) => Object.hasOwn(entry, name))?.[name];
}

export async function getAppStoreAppId(): Promise<string> {
  if (!Device.isNativeShell) return '';
  const key = `appId_ios_${Localization.getGeneralAppVersion()}${Localization.LOCALIZED.LITE_VERSION ? '_lite' : ''}`;
  return (await ofThisPackage(Localization.getOriginallyShippedLocalized().APP_STORE_IDS)) ?? STR[key] ?? '';
}

export const _getDefaultAppLink = (): string => `${CONST.remoteAppLinkURL}invite-${Localization.getAppVersion()}.html`;

/** The invitation page of the installed package, else that of the course. */
export async function _getFBInviteAppLinkURL(): Promise<string> {
  if (!Device.isNativeShell) return '';
  const page = await ofThisPackage(Localization.LOCALIZED.FB_INVITE_APPLINKS);
  return page ? CONST.remoteAppLinkURL + page : _getDefaultAppLink();
}

/** Only the apps for iPhones have pages of their own. */
export async function getFacebookInviteAppLink(): Promise<string> {
  if (!Device.isNativeShell) return '';
  return Device.isIOS ? _getFBInviteAppLinkURL() : _getDefaultAppLink();
}
