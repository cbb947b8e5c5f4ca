import { createStore, delMany, get, keys, set, type UseStore } from 'idb-keyval';
import { FileError } from './FileError';
import type { DownloadOptions, FileStore } from './FileStore';

let store: UseStore | undefined;
const open = () => (store ??= createStore('files', 'files'));

/** The file itself, or all files in the folder. */
const pathsAt = async (path: string) => (await keys<string>(open())).filter((kept) => kept === path || kept.startsWith(`${path}/`));

async function fetchFile(url: string, { onProgress, signal }: DownloadOptions): Promise<Blob> {
  const response = await fetch(url, { signal });
  if (!response.ok) throw FileError.ofStatus(response.status);
  // The length of a compressed answer is not that of the bytes that arrive here.
  const total = response.headers.has('Content-Encoding') ? 0 : Number(response.headers.get('Content-Length'));
  let done = 0;
  const counter = new TransformStream<Uint8Array>({
    transform(chunk, next) {
      done += chunk.length;
      if (done <= total) onProgress?.(done, total);
      next.enqueue(chunk);
    },
  });
  return new Response(response.body?.pipeThrough(counter), { headers: response.headers }).blob();
}

/** Files in the browser's storage, by path. The browser may clear it when it runs out of room. */
export const browserFiles: FileStore = {
  async read(path) {
    const data = await get<Blob>(path, open());
    if (!data) throw new FileError('missing');
    return data;
  },

  write: (path, data) => set(path, data, open()),
  exists: async (path) => (await pathsAt(path)).length > 0,

  async list(folder) {
    const inside = (await pathsAt(folder)).filter((path) => path !== folder);
    return [...new Set(inside.map((path) => path.slice(folder.length + 1).split('/')[0]!))];
  },

  remove: async (path) => delMany(await pathsAt(path), open()),
  address: async (path) => URL.createObjectURL(await browserFiles.read(path)),

  async download(url, path, options) {
    const data = await fetchFile(url, options).catch((error) => {
      throw error instanceof FileError ? error : new FileError(options.signal?.aborted ? 'aborted' : 'unreachable', error);
    });
    if (options.signal?.aborted) throw new FileError('aborted');
    await browserFiles.write(path, data);
  },
};
