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
};
