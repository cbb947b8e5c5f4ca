import { files } from '../../platform/files/files';
import { Logger } from '../base/Logger';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { FileSystem } from '../files/FileSystem';
import { Localization } from '../localization/Localization';
import type { InstalledSounds } from './InstalledSounds';
import { remoteFolderOf } from './soundArchives';
import { isAbove } from './soundVersions';

const FILE_NAME = '.version.txt';
const SETTLED = 'soundFileVersionSettled';

/** The courses whose file this launch has looked at. */
const seen = new Set<string>();

/** The small file beside a server's archives. A number in it above the installed version asks for all sounds anew. */
export const soundVersionFile = {
  /** Without it, the sounds that are installed play all the same. */
  async fetch(sounds: InstalledSounds, remoteFolder: string): Promise<void> {
    await FileSystem.saveFileToDisk(`${remoteFolder}/${FILE_NAME}`, sounds.folder(), FILE_NAME).catch((error) =>
      Logger.debugOnTopic('sound-downloader', `No version file: ${error}`),
    );
  },

  /** Its number, if that asks for a download which has not been made yet. Answers once a launch. */
  async takeNewerNumber(sounds: InstalledSounds, installedVersion: string): Promise<number | undefined> {
    if (seen.has(sounds.code) || !Device.isOnline()) return undefined;
    seen.add(sounds.code);
    const number = await read(sounds);
    const settled = Number(LocalParams.getAppSpecificParam(SETTLED, sounds.code));
    return isAbove(number, installedVersion) && number !== settled ? number : undefined;
  },

  /** The download records the archive's version and not this number, which would else ask again at every start. */
  settle: (sounds: InstalledSounds, number: number): void => LocalParams.setAppSpecificParam(SETTLED, sounds.code, number),
};

async function read(sounds: InstalledSounds): Promise<number> {
  const path = `${sounds.folder()}/${FILE_NAME}`;
  const remoteFolder = remoteFolderOf(sounds, Localization.LOCALIZED.SOUND_VERSION);
  if (!(await FileSystem.fileExists(path))) await soundVersionFile.fetch(sounds, remoteFolder);
  try {
    return Number(await (await files.read(path)).text());
  } catch {
    Logger.warn('Unable to read local sounds .version.txt file');
    return Number.NaN;
  }
}
