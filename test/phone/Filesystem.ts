/*
 * Plays the file plugin on the shared simulated disk, where each file or folder is an entry under
 * its full URI. Places become URIs, `existing` and `existingFile` look them up or throw the
 * plugin's code, and `put` writes only where the parent is a folder. So folders have to be made
 * before anything goes into them.
 */
import type { FileInfo, FilesystemPlugin } from '@capacitor/filesystem';
import { disk, type Entry } from './parts/disk';
import { failure } from './parts/failure';

type Place = { directory?: string; path: string };

const uriOf = ({ directory, path }: Place) => `file:///${directory}/${path}`;
/**
 * The parent of `a/b.txt` is `a`; that of `b.txt` is the empty path, the directory itself, which
 * `put` takes as given.
 */
const parent = (place: Place) => ({ ...place, path: place.path.split('/').slice(0, -1).join('/') });
/**
 * `atob` gives one letter for each byte.
 */
const decode = (base64: string | Blob) => Uint8Array.from(atob(base64 as string), (letter) => letter.charCodeAt(0));
const encode = (data: Blob) =>
  new Promise<string>((resolve) => {
    const reader = new FileReader();
    // A data URL has its base64 text after the comma; an empty file may have none.
    reader.onload = () => resolve((reader.result as string).split(',')[1] ?? '');
    reader.readAsDataURL(data);
  });

async function existing(uri: string): Promise<Entry> {
  const entry = await disk.get(uri);
  if (!entry) throw failure('OS-PLUG-FILE-0008');
  return entry;
}

async function existingFile(place: Place): Promise<Blob> {
  const entry = await existing(uriOf(place));
  if (entry === 'folder') throw failure('OS-PLUG-FILE-0009');
  return entry;
}

async function put(place: Place, entry: Entry): Promise<void> {
  const folder = parent(place);
  if (folder.path && (await disk.get(uriOf(folder))) !== 'folder') throw failure('OS-PLUG-FILE-0011');
  await disk.set(uriOf(place), entry);
}

async function describe(uri: string): Promise<FileInfo> {
  const entry = await existing(uri);
  const common = { uri, name: uri.split('/').at(-1)!, mtime: 0 };
  if (entry === 'folder') return { ...common, type: 'directory', size: 0 };
  disk.serve(uri, entry);
  return { ...common, type: 'file', size: entry.size };
}

async function makeFolder(place: Place, recursive = false): Promise<void> {
  // Climbs until a parent exists, then makes the folders from the outside in: `a`, `a/b`, `a/b/c`.
  // Without `recursive`, a missing parent makes `put` fail.
  if (recursive && parent(place).path && !(await disk.get(uriOf(parent(place))))) await makeFolder(parent(place), true);
  await put(place, 'folder');
}

export default {
  getUri: async (place) => ({ uri: uriOf(place) }),
  stat: (place) => describe(uriOf(place)),

  // Offset and length count bytes, not letters of base64: 2 and 3 give the bytes 2 to 4. Without a
  // length, `slice` stops at the end of the file.
  readFile: async ({ offset = 0, length = Infinity, ...place }) => ({
    data: await encode((await existingFile(place)).slice(offset, offset + length)),
  }),

  async writeFile({ data, ...place }) {
    await put(place, new Blob([decode(data)]));
    return { uri: uriOf(place) };
  },

  // The file must exist already. Each piece is decoded by itself, so padding at the end of one
  // does no harm.
  appendFile: async ({ data, ...place }) => put(place, new Blob([await existingFile(place), decode(data)])),

  async deleteFile(place) {
    await existingFile(place);
    await disk.remove(uriOf(place));
  },

  async rename({ directory, from, to }) {
    // The old entry goes only after the new one is written, so a missing target folder leaves the
    // file where it was. Folders are refused.
    await put({ directory, path: to }, await existingFile({ directory, path: from }));
    await disk.remove(uriOf({ directory, path: from }));
  },

  async mkdir({ recursive, ...place }) {
    // A folder that exists is an error even with `recursive`.
    if (await disk.get(uriOf(place))) throw failure('OS-PLUG-FILE-0010');
    await makeFolder(place, recursive);
  },

  async readdir(place) {
    const folder = uriOf(place);
    await existing(folder);
    // Keeps direct children: past the folder and its slash, `b.txt` has no further slash, while
    // `b/c.txt` has one and is dropped.
    const children = (await disk.below(folder)).filter((uri) => !uri.includes('/', folder.length + 1));
    return { files: await Promise.all(children.map(describe)) };
  },

  async rmdir({ recursive, ...place }) {
    await existing(uriOf(place));
    // Without `recursive`, a folder must be empty to go.
    if (!recursive && (await disk.below(uriOf(place))).length > 0) throw failure('OS-PLUG-FILE-0012');
    await disk.remove(uriOf(place));
  },
} satisfies Partial<FilesystemPlugin>;
