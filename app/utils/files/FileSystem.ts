import { files } from '../../platform/files/files';
import { Logger } from '../base/Logger';
import { TRANSFER_ERROR, TransferError } from './TransferError';

/** In whole percent. It hears nothing while the size of the file is not known. */
type OnProgress = (percent: number) => void;
type Transfer = { url: string; localPath: string; fileName: string; onProgress?: OnProgress; isArchive?: boolean };

const underWay = new Set<{ localPath: string; control: AbortController }>();

export const inPercent = (onProgress?: OnProgress) => (done: number, total: number) => onProgress?.(Math.round((100 * done) / total));

/**
 * Brings files from a server to the device, which needs no setting up: a folder comes to be with its first file.
 * A transfer answers the file's path for `files`, or rejects with a `TransferError`.
 */
export const FileSystem = {
  /** For an archive. The address comes unencoded. */
  download: (url: string, localPath: string, fileName: string, onProgress?: OnProgress): Promise<string> =>
    transfer({ url: encodeURI(url), localPath, fileName, onProgress, isArchive: true }),

  /** For a file of any type. The address is sent as it is. */
  saveFileToDisk: (url: string, localPath: string, fileName: string, onProgress?: OnProgress): Promise<string> =>
    transfer({ url, localPath, fileName, onProgress }),

  /** Aborts the transfers into that very folder, so that sounds and courses do not stop each other. Without a folder, all. */
  stopDownload(localPath?: string): void {
    Logger.debug('[FileSystem] Abort current download');
    for (const one of underWay) if (!localPath || one.localPath === localPath) one.control.abort();
  },

  fileExists: (path: string): Promise<boolean> => files.exists(path).catch(() => false),
};

async function transfer({ url, localPath, fileName, onProgress, isArchive }: Transfer): Promise<string> {
  const path = `${localPath}/${fileName}`;
  const entry = { localPath, control: new AbortController() };
  const { signal } = entry.control;
  underWay.add(entry);
  try {
    if (isArchive) await expectArchive(url, signal);
    await files.download(url, path, { onProgress: inPercent(onProgress), signal });
    return path;
  } catch (error) {
    throw signal.aborted ? new TransferError(TRANSFER_ERROR.ABORTED, error) : TransferError.of(error);
  } finally {
    underWay.delete(entry);
  }
}

/** A network that wants a login first answers every address with its own page. */
async function expectArchive(url: string, signal: AbortSignal): Promise<void> {
  const answer = await fetch(url, { method: 'HEAD', signal }).catch(() => undefined);
  if (!answer?.ok) throw new TransferError(TRANSFER_ERROR.FILE, `status ${answer?.status}`);
  const type = answer.headers.get('Content-Type');
  if (!type?.includes('zip')) throw new TransferError(TRANSFER_ERROR.CONNECTION, `content type ${type}`);
}
