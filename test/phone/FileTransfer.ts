/*
 * Downloads with the browser's `fetch` onto the shared simulated disk, and gives each way to fail
 * its own code.
 */
import type { FileTransferPlugin } from '@capacitor/file-transfer';
import { disk } from './parts/disk';
import { failure } from './parts/failure';

const fail = (code: string) => () => Promise.reject(failure(code));

export default {
  async downloadFile({ url, path, progress }) {
    const response = await fetch(url).catch(fail('OS-PLUG-FLTR-0008'));
    if (!response.ok) throw failure('OS-PLUG-FLTR-0010', { httpStatus: response.status });
    // The file is there before its bytes are.
    await disk.set(path, new Blob());
    // If the body breaks off, the empty file from the line above stays on the disk.
    const file = await response.blob().catch(fail('OS-PLUG-FLTR-0011'));
    // Both reports come after the whole body has arrived: 50 and 101 for a file of 101 bytes.
    for (const bytes of progress ? [Math.floor(file.size / 2), file.size] : [])
      window.phone.emit('FileTransfer', 'progress', { type: 'download', url, bytes, contentLength: file.size, lengthComputable: true });
    await disk.set(path, file);
    return { path };
  },
} satisfies Partial<FileTransferPlugin>;
