import { createStore, delMany, get, keys, set, type UseStore } from 'idb-keyval';

let store: UseStore | undefined;
const open = () => (store ??= createStore('phone.disk', 'entries'));
const served = new Map<string, Blob>();

export type Entry = Blob | 'folder';

/** Files and folders by their "file:" address. They outlive a reload of the page. */
export const disk = {
  get: (uri: string) => get<Entry>(uri, open()),
  set: (uri: string, entry: Entry) => set(uri, entry, open()),
  /** All that lies in a folder, at any depth. */
  below: async (uri: string) => (await keys<string>(open())).filter((kept) => kept.startsWith(`${uri}/`)),
  remove: async (uri: string) => delMany([uri, ...(await disk.below(uri))], open()),
  /** The page asks for a file's address without waiting, so the file has to be at hand by then. */
  serve: (uri: string, file: Blob) => served.set(uri, file),
};

export const servedAddress = (uri: string) => (served.has(uri) ? URL.createObjectURL(served.get(uri)!) : uri);
