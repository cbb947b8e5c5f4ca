import { Capacitor } from '@capacitor/core';
import type { Directory, FilesystemPlugin } from '@capacitor/filesystem';
import { errorCode, phonePlugin } from '../phonePlugin';
import { FileError } from './FileError';
import type { FileStore } from './FileStore';
import { phoneTransfer } from './phoneTransfer';

const plugin = phonePlugin<FilesystemPlugin>('Filesystem');

/** All of it can be fetched again, so it stays out of an iPhone's backups. */
const directory = 'LIBRARY_NO_CLOUD' as Directory;

const MISSING = 'OS-PLUG-FILE-0008';
const FOLDER_EXISTS = 'OS-PLUG-FILE-0010';

/** Bytes cross to the native side as one text, which must not grow with the file. */
const PIECE_BYTES = 1024 * 1024;

const toBytes = (base64: string) => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));
const toBase64 = async (data: Blob) =>
  btoa(Array.from(new Uint8Array(await data.arrayBuffer()), (byte) => String.fromCharCode(byte)).join(''));

/** For `catch`: that one failure is an answer, too. */
const allow = (code: string) => (error: unknown) => {
  if (errorCode(error) !== code) throw error;
  return undefined;
};

const find = (path: string) => plugin.stat({ directory, path }).catch(allow(MISSING));

async function findFile(path: string) {
  const found = await find(path);
  if (found?.type !== 'file') throw new FileError('missing');
  return found;
}

/** The file as the phone's other plugins name it. */
export const nativeUri = async (path: string): Promise<string> => (await findFile(path)).uri;

let unfinishedCount = 0;

/** Has a file made under another name first, so that no half of it is ever taken for the whole. */
async function replace(path: string, make: (unfinished: string) => Promise<void>): Promise<void> {
  const unfinished = `.unfinished/${unfinishedCount++}`;
  // An earlier run may have ended in the middle of one.
  await phoneFiles.remove(unfinished);
  await makeFolderOf(unfinished);
  try {
    await make(unfinished);
    await makeFolderOf(path);
    await plugin.deleteFile({ directory, path }).catch(allow(MISSING));
    await plugin.rename({ directory, from: unfinished, to: path });
  } catch (error) {
    await phoneFiles.remove(unfinished);
    throw error;
  }
}

async function makeFolderOf(path: string): Promise<void> {
  const folder = path.split('/').slice(0, -1).join('/');
  if (folder) await plugin.mkdir({ directory, path: folder, recursive: true }).catch(allow(FOLDER_EXISTS));
}

/** Files in the app's folder on the phone. */
export const phoneFiles: FileStore = {
  async read(path) {
    const { size } = await findFile(path);
    const pieces: BlobPart[] = [];
    for (let offset = 0; offset < size; offset += PIECE_BYTES) {
      const { data } = await plugin.readFile({ directory, path, offset, length: PIECE_BYTES });
      pieces.push(toBytes(data as string));
    }
    return new Blob(pieces);
  },

  write: (path, data) =>
    replace(path, async (unfinished) => {
      const piece = async (offset: number) => ({
        directory,
        path: unfinished,
        data: await toBase64(data.slice(offset, offset + PIECE_BYTES)),
      });
      await plugin.writeFile(await piece(0));
      for (let offset = PIECE_BYTES; offset < data.size; offset += PIECE_BYTES) await plugin.appendFile(await piece(offset));
    }),

  exists: async (path) => (await find(path)) !== undefined,

  async list(folder) {
    if ((await find(folder))?.type !== 'directory') return [];
    return (await plugin.readdir({ directory, path: folder })).files.map(({ name }) => name);
  },

  async remove(path) {
    const found = await find(path);
    if (found?.type === 'file') await plugin.deleteFile({ directory, path });
    else if (found) await plugin.rmdir({ directory, path, recursive: true });
  },

  address: async (path) => Capacitor.convertFileSrc(await nativeUri(path)),

  download: (url, path, options) =>
    replace(path, async (unfinished) => {
      const { uri } = await plugin.getUri({ directory, path: unfinished });
      await phoneTransfer(url, uri, options, () => phoneFiles.remove(unfinished));
    }),
};
