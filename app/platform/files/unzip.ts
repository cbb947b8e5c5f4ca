import { unzipSync } from 'fflate';
import { FileError } from './FileError';
import type { Progress } from './FileStore';
import { checkPath, files } from './files';

function readEntries(archive: Uint8Array) {
  try {
    return Object.entries(unzipSync(archive, { filter: ({ name }) => !name.endsWith('/') }));
  } catch (error) {
    throw new FileError('damaged', error);
  }
}

/** Unpacks a kept ZIP archive into a folder; progress counts its files. The archive has to fit into memory. */
export async function unzip(archivePath: string, folder: string, onProgress?: Progress): Promise<void> {
  const archive = await files.read(archivePath);
  const entries = readEntries(new Uint8Array(await archive.arrayBuffer()));
  for (const [name] of entries) checkPath(name);
  for (const [index, [name, bytes]] of entries.entries()) {
    await files.write(`${folder}/${name}`, new Blob([bytes as BlobPart]));
    onProgress?.(index + 1, entries.length);
  }
}
