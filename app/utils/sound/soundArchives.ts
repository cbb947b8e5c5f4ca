import { settings } from '../../platform/settings';
import { DBDAO } from '../database/DBDAO';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import type { InstalledSounds } from './InstalledSounds';

export type SoundArchive = {
  /** On the server. */
  remoteFolder: string;
  fileName: string;
  /** What it is unpacked into. */
  folder: string;
  /** A folder of its own counts as installed as soon as it has files. */
  hasFolderToItself?: boolean;
  packName?: string;
  /** Notes on the device that it is installed. */
  record(): void | Promise<void>;
};

export const remoteFolderOf = ({ code }: InstalledSounds, version: string) => `${settings.soundsHost}/${code}/${version}/sounds`;

/** What the server has of a course's sounds. */
export const soundArchives = {
  main: (sounds: InstalledSounds, version: string): SoundArchive => ({
    remoteFolder: remoteFolderOf(sounds, version),
    fileName: `${version}-${sounds.code}.zip`,
    folder: sounds.folder(),
    async record() {
      await sounds.setVersion(version);
      if (Device.isIOS) sounds.setMainArchive();
    },
  }),

  lite(sounds: InstalledSounds, version: string): SoundArchive {
    const recorded = sounds.version === version ? version : `${version}-lite`;
    return {
      remoteFolder: remoteFolderOf(sounds, `${version}-lite`),
      fileName: `${version}-lite-${sounds.code}.zip`,
      folder: sounds.folder(true),
      hasFolderToItself: true,
      record: () => sounds.setVersion(recorded),
    };
  },

  /** It has the sounds of the packs too. */
  upgrade: (sounds: InstalledSounds, from: string, to: string): SoundArchive => ({
    remoteFolder: remoteFolderOf(sounds, to),
    fileName: `${from}-${to}-${sounds.code}-inapppurchase.zip`,
    folder: sounds.folder(),
    record: () => sounds.setVersion(to),
  }),

  /** Those that are not installed yet, or all. They are always of the build's own sound version. */
  async packs(sounds: InstalledSounds, all = false): Promise<SoundArchive[]> {
    const { BETA, SOUND_VERSION } = Localization.LOCALIZED;
    const names = new Map((BETA ? [] : await DBDAO.getAllPacks()).map(({ id, name }) => [packKey(id), name]));
    return [...names]
      .filter(([key]) => all || !sounds.isSoundPackDownloaded(key))
      .map(([key, name]) => ({
        remoteFolder: remoteFolderOf(sounds, SOUND_VERSION),
        fileName: `${SOUND_VERSION}-${sounds.code}-${key}.zip`,
        folder: sounds.folder(),
        packName: name ?? key,
        record: () => sounds.setPackSoundDownloaded(key),
      }));
  },
};

/** On an iPhone the id of a pack can name an edition and languages, which its archive does not: "pack_1_fr_es" is "pack_1". */
function packKey(categoryId: string): string {
  if (!Device.isIOS) return categoryId;
  const id = categoryId.replace('_lite', '');
  const learned = `_${Localization.LOCALIZED.LANGUAGE_ORIGINAL}`;
  const both = `_${Localization.translationLoaded}${learned}`;
  return id.includes(both) ? id.replace(both, '') : id.replaceAll(learned, '');
}
