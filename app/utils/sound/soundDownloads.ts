import { files } from '../../platform/files/files';
import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { InstalledSounds } from './InstalledSounds';
import { SoundInstaller } from './SoundInstaller';
import { SoundSynthesis } from './SoundSynthesis';
import { type SoundArchive, soundArchives } from './soundArchives';
import { soundVersionFile } from './soundVersionFile';
import { isAbove, isVersion } from './soundVersions';

export type SoundRequest = {
  /** Downloads whatever is installed already. */
  force?: boolean;
  /** A sound was missed, so the learner hears of a missing connection. */
  fromPlay?: boolean;
  /** The missed sound is of a card flagged "LITE". */
  isLiteSounds?: boolean;
  alsoPackSounds?: boolean;
};

const buildVersion = () => Localization.LOCALIZED.SOUND_VERSION;
const hasVersionFile = () => Number(Localization.LOCALIZED.VERSION) >= CONST.ZORV_SOUND_FILE_CHECK_HISTORICAL_VERSION;
const hasDoneReCheck = () => LocalParams.getParam(CONST.HAS_DONE_SOUND_DOWNLOAD_RECHECK) === true;

/** Decides which archives a phone needs. The promises resolve when the download has ended, well or not. */
export const soundDownloads = {
  async checkLocalSoundVersionFile(): Promise<void> {
    const sounds = new InstalledSounds();
    const number = isVersion(sounds.version) && (await soundVersionFile.takeNewerNumber(sounds, sounds.version));
    if (number) await downloadAgain(sounds, number);
  },

  async checkIfWeNeedToDownloadSounds(request: SoundRequest = {}): Promise<void> {
    if (request.force) return soundDownloads.downloadAllSounds(buildVersion(), request);
    // Without a voice the learner would hear nothing at all.
    const canSpeak = await SoundSynthesis.init();
    if (SoundInstaller.downloadLater && canSpeak) return;
    if (SoundInstaller.isDownloading) return SoundInstaller.notice.displayProgress();
    if (!Device.isOnline() && !request.fromPlay) return;
    try {
      await SoundInstaller.install(await findMissingArchives(new InstalledSounds(), request));
    } catch (error) {
      Logger.error(`Error while reading directory ${error}`);
    }
  },

  /** After a sound has played on Android: a backup brings the files back, but not what was noted of them. */
  async checkIfWeNeedToReDownloadSoundsAgain(): Promise<void> {
    const isBusy = SoundInstaller.isDownloading || SoundInstaller.downloadLater;
    if (!Device.isAndroid || hasDoneReCheck() || !hasVersionFile() || isBusy || !Device.isOnline()) return;
    const sounds = new InstalledSounds();
    await (isVersion(sounds.version) ? soundDownloads.checkLocalSoundVersionFile() : downloadAgain(sounds));
  },

  /** The version becomes part of a path, so what is no number is refused. */
  async downloadAllSounds(version: string, request: SoundRequest = {}): Promise<void> {
    if (!isVersion(version)) return;
    await SoundInstaller.install(await allArchives(new InstalledSounds(), version, request));
  },

  /** What a player loads an installed sound from; nothing when it is missing. */
  addressOf: (soundName: string, isLite = false): Promise<string | undefined> =>
    files.address(`${new InstalledSounds().folder(isLite)}/${soundName}`).catch(() => undefined),
};

async function findMissingArchives(sounds: InstalledSounds, { isLiteSounds, fromPlay }: SoundRequest): Promise<SoundArchive[]> {
  const isLite = !!isLiteSounds && sounds.hasLiteFolder;
  if (isLite && Localization.isContainerApp()) return [];
  // The one entry can be the version file. Where the sounds have gone, so have those of the packs.
  const isEmpty = (await files.list(sounds.folder(isLite))).length <= 1;
  const all = () => allArchives(sounds, buildVersion(), { isLiteSounds, alsoPackSounds: true, force: isEmpty });
  const { version } = sounds;
  if (isEmpty) return all();
  if (isLite && version?.endsWith('-lite')) return [];
  if (!isVersion(version) || (Device.isIOS && !isLite && fromPlay && !sounds.hasMainArchive())) return all();
  return isAbove(buildVersion(), version) ? [soundArchives.upgrade(sounds, version, buildVersion())] : soundArchives.packs(sounds);
}

/** Sounds are never replaced by older ones. */
async function allArchives(sounds: InstalledSounds, wanted: string, request: SoundRequest): Promise<[SoundArchive, ...SoundArchive[]]> {
  const version = isVersion(sounds.version) && isAbove(sounds.version, wanted) ? sounds.version : wanted;
  const isLite = request.isLiteSounds && sounds.hasLiteFolder;
  const first = soundArchives[isLite ? 'lite' : 'main'](sounds, version);
  const packs = request.alsoPackSounds && !isLite ? await soundArchives.packs(sounds, request.force) : [];
  return [afterRecord(first, () => hasVersionFile() && soundVersionFile.fetch(sounds, first.remoteFolder)), ...packs];
}

async function downloadAgain(sounds: InstalledSounds, numberInFile?: number): Promise<void> {
  const [main] = await allArchives(sounds, buildVersion(), {});
  const noteDone = () => {
    if (numberInFile) soundVersionFile.settle(sounds, numberInFile);
    if (Device.isAndroid) LocalParams.setParam(CONST.HAS_DONE_SOUND_DOWNLOAD_RECHECK, true);
  };
  await SoundInstaller.install([afterRecord(main, noteDone)]);
}

/** The chain does not wait for what follows. */
const afterRecord = (archive: SoundArchive, follow: () => unknown): SoundArchive => ({
  ...archive,
  async record() {
    await archive.record();
    follow();
  },
});
