import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';

/** The recorded sounds of the course's cards. In a browser the server has them all. */
export const SoundDownloader = {
  get soundsDownloaded(): boolean {
    return Device.isWeb;
  },

  init(): void {
    if (Device.isWeb) LocalParams.setSoundsVersionNumber(Localization.LOCALIZED.SOUND_VERSION);
  },

  /** Of the installed sounds. An iPhone notes one for each course. */
  getSoundsVersionNumber: (): string | null => LocalParams.getSoundsVersionNumber(Device.isIOS ? Localization.getAppVersion() : undefined),

  /** The app downloads no sound archives yet. */
  async downloadAllSounds(_version: string, _request: { alsoPackSounds: boolean; force: boolean; isLiteSounds: boolean }): Promise<void> {},
};
