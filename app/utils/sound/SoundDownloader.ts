import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Session } from '../learning/Session';
import { Localization } from '../localization/Localization';
import { InstalledSounds } from './InstalledSounds';
import type { SoundRequest } from './soundDownloads';
import { isVersion } from './soundVersions';

/** What fetches and unpacks stays out of the code before the first screen. */
const downloads = async () => (await import('./soundDownloads')).soundDownloads;

/** The recorded sounds of the active course's cards. A phone downloads them; in a browser the server has them all. */
export const SoundDownloader = {
  get soundsDownloaded(): boolean {
    return Device.isWeb || SoundDownloader.hasDownloadedSoundsBefore();
  },

  hasDownloadedSoundsBefore: (): boolean => isVersion(SoundDownloader.getSoundsVersionNumber()),
  getSoundsVersionNumber: (): string | undefined => new InstalledSounds().version,

  /** For each course that is opened. Nothing is downloaded unless the version file asks for it. */
  async init(isFirstLaunch: boolean): Promise<void> {
    if (Device.isWeb) return LocalParams.setSoundsVersionNumber(Localization.LOCALIZED.SOUND_VERSION, Localization.getGuestCourseId());
    if (isFirstLaunch || !SoundDownloader.hasDownloadedSoundsBefore() || (Device.isIOS && Session.isSwitchingBetweenApps)) return;
    await (await downloads()).checkLocalSoundVersionFile();
  },

  async checkIfWeNeedToDownloadSounds(request?: SoundRequest): Promise<void> {
    if (Device.isNativeShell) await (await downloads()).checkIfWeNeedToDownloadSounds(request);
  },

  async downloadAllSounds(version: string, request?: SoundRequest): Promise<void> {
    if (Device.isNativeShell) await (await downloads()).downloadAllSounds(version, request);
  },

  soundExists: async (soundName: string): Promise<boolean> => (await (await downloads()).addressOf(soundName)) !== undefined,

  /** The address to play a sound from. When it is missing its download begins, but not for a generated card, which may have none. */
  async findSound(soundName: string, { isLite, isGenerated }: { isLite: boolean; isGenerated: boolean }): Promise<string | undefined> {
    const phone = await downloads();
    const address = await phone.addressOf(soundName, isLite);
    if (address) void phone.checkIfWeNeedToReDownloadSoundsAgain();
    else if (!isGenerated) void phone.checkIfWeNeedToDownloadSounds({ fromPlay: true, isLiteSounds: isLite });
    return address;
  },
};
