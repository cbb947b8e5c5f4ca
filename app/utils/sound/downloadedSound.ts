import { files } from '../../platform/files/files';
import { InstalledSounds } from './InstalledSounds';
import { SoundDownloader } from './SoundDownloader';

const addressOf = (soundName: string, isLite: boolean) =>
  files.address(`${new InstalledSounds().folder(isLite)}/${soundName}`).catch(() => undefined);

/** A card's sound among the files that a phone has downloaded. */
export const downloadedSound = {
  exists: async (soundName: string): Promise<boolean> => (await addressOf(soundName, false)) !== undefined,

  /** The address to play it from. When it is missing, its download begins, unless the card may never have had one. */
  async find(soundName: string, { isLite, isGenerated }: { isLite: boolean; isGenerated: boolean }): Promise<string | undefined> {
    const address = await addressOf(soundName, isLite);
    if (address) void SoundDownloader.checkIfWeNeedToReDownloadSoundsAgain();
    else if (!isGenerated) void SoundDownloader.checkIfWeNeedToDownloadSounds({ fromPlay: true, isLiteSounds: isLite });
    return address;
  },
};
