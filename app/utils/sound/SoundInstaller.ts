import { files } from '../../platform/files/files';
import { unzip } from '../../platform/files/unzip';
import { Logger } from '../base/Logger';
import { ZORV } from '../base/ZORV';
import { Device } from '../device/Device';
import { FileSystem, inPercent } from '../files/FileSystem';
import { TransferError } from '../files/TransferError';
import { STR } from '../localization/STR';
import { DownloadNotice } from './DownloadNotice';
import { SOUNDS_ROOT } from './InstalledSounds';
import type { SoundArchive } from './soundArchives';

type Failure = { error: TransferError; packName?: string; left: SoundArchive[] };

/** Fetches and unpacks archives, one after the other and one chain of them at a time. */
class ArchiveChain {
  isDownloading = false;
  /** The learner wants no download before the app comes back from the background. */
  downloadLater = false;
  readonly notice = new DownloadNotice({ callBackStop: () => this.stop(), callBackLater: () => (this.downloadLater = true) });
  #isStopped = false;

  constructor() {
    ZORV.on('app-resumed', () => (this.downloadLater = false));
  }

  /** Resolves when the chain has ended, however it did: the notice tells the learner. */
  async install(archives: SoundArchive[]): Promise<void> {
    if (!archives.length) return;
    if (this.isDownloading) return this.notice.displayProgress();
    if (!Device.isOnline()) return this.notice.displayNeedConnection(() => void this.install(archives));
    this.isDownloading = true;
    this.#isStopped = false;
    const failure = await this.#installInTurn(archives);
    this.isDownloading = false;
    if (this.#isStopped) this.notice.hide();
    else if (failure) this.notice.displayError(failure.error, failure.packName, () => void this.install(failure.left));
    else this.notice.displaySuccess();
  }

  /** Ends the whole chain. An archive that has arrived is still unpacked. */
  stop(): void {
    this.#isStopped = true;
    this.downloadLater = true;
    FileSystem.stopDownload(SOUNDS_ROOT);
    this.notice.hide();
  }

  /** A pack that fails holds up no other. Any other archive does. */
  async #installInTurn(archives: SoundArchive[]): Promise<Failure | undefined> {
    let failure: Failure | undefined;
    for (const [index, archive] of archives.entries()) {
      if (this.#isStopped) break;
      const { packName } = archive;
      this.notice.begin(packName, !!archives[index - 1]?.packName);
      const error = await this.#installOne(archive).catch(TransferError.of);
      if (!error || this.#isStopped) continue;
      Logger.error(`[SoundDownloader] Error while downloading ${archive.fileName}: ${error.message}`);
      if (!packName) return { error, left: archives.slice(index) };
      failure ??= { error, packName, left: [] };
      failure.left.push(archive);
    }
    return failure;
  }

  async #installOne({ remoteFolder, fileName, folder, hasFolderToItself, record }: SoundArchive): Promise<void> {
    const onProgress = (percent: number) => this.notice.updateProgress(percent);
    const path = await FileSystem.download(`${remoteFolder}/${fileName}`, SOUNDS_ROOT, fileName, onProgress);
    this.notice.updateTitle(STR.soundDownloadingInstallProgressTitle);
    try {
      await unzip(path, folder, inPercent(onProgress));
    } catch (error) {
      if (hasFolderToItself) await files.remove(folder);
      throw error;
    } finally {
      await files.remove(path);
    }
    await record();
  }
}

export const SoundInstaller = new ArchiveChain();
