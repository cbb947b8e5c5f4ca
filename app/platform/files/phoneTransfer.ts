import type { FileTransferError, FileTransferPlugin, ProgressStatus } from '@capacitor/file-transfer';
import { errorCode, phonePlugin, UnavailableError } from '../phonePlugin';
import { FileError, type FileErrorCode } from './FileError';
import type { DownloadOptions } from './FileStore';

const plugin = phonePlugin<FileTransferPlugin, { progress: ProgressStatus }>('FileTransfer');

const reasons: Partial<Record<string, FileErrorCode>> = {
  'OS-PLUG-FLTR-0005': 'refused', // no valid address
  'OS-PLUG-FLTR-0008': 'unreachable',
  'OS-PLUG-FLTR-0011': 'unreachable', // any other failure, and so a connection that breaks on the way
};

function explain(error: { data?: FileTransferError }): Error {
  if (error instanceof UnavailableError) return error;
  const status = Number(error.data?.httpStatus);
  return status ? FileError.ofStatus(status) : new FileError(reasons[errorCode(error) ?? ''] ?? 'storage', error);
}

/**
 * Has the phone fetch a file. It cannot be stopped: after an abort it goes on unheard,
 * and `discard` is called when it has ended.
 */
export function phoneTransfer(url: string, uri: string, { onProgress, signal }: DownloadOptions, discard: () => Promise<void>) {
  if (signal?.aborted) return Promise.reject(new FileError('aborted'));
  const stopListening = plugin.on('progress', (status) => {
    if (status.url === url && status.lengthComputable && !signal?.aborted) onProgress?.(status.bytes, status.contentLength);
  });
  const transfer = plugin.downloadFile({ url, path: uri, progress: true });
  let abort = () => {};
  return new Promise<void>((resolve, reject) => {
    abort = () => {
      reject(new FileError('aborted'));
      // Nobody waits for this any more. What stays is written over after the next start.
      transfer.finally(discard).catch(() => {});
    };
    signal?.addEventListener('abort', abort);
    transfer.then(
      () => resolve(),
      (error) => reject(explain(error)),
    );
  }).finally(() => {
    signal?.removeEventListener('abort', abort);
    stopListening();
  });
}
