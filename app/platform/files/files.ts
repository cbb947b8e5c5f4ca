import { UnavailableError } from '../phonePlugin';
import { shell } from '../shell';
import { browserFiles } from './browserFiles';
import { FileError } from './FileError';
import type { DownloadOptions, FileStore } from './FileStore';
import { phoneFiles } from './phoneFiles';

/** Names come from servers and archives too. None may lead out of the app's folder, or be that folder itself. */
export function checkPath(path: string): void {
  if (/[\\\0]|^\w+:/.test(path) || path.split('/').some((level) => ['', '.', '..'].includes(level))) throw new FileError('badPath');
}

async function at<T>(path: string, use: (store: FileStore) => Promise<T>): Promise<T> {
  checkPath(path);
  try {
    return await use(shell.isNative() ? phoneFiles : browserFiles);
  } catch (error) {
    throw error instanceof FileError || error instanceof UnavailableError ? error : new FileError('storage', error);
  }
}

/** The files that the app keeps on this device. They reject with a `FileError`. */
export const files = {
  read: (path: string) => at(path, (store) => store.read(path)),
  write: (path: string, data: Blob) => at(path, (store) => store.write(path, data)),
  exists: (path: string) => at(path, (store) => store.exists(path)),
  list: (folder: string) => at(folder, (store) => store.list(folder)),
  remove: (path: string) => at(path, (store) => store.remove(path)),
  address: (path: string) => at(path, (store) => store.address(path)),
  download: (url: string, path: string, options: DownloadOptions = {}) => at(path, (store) => store.download(url, path, options)),
} satisfies FileStore;
