import { createStore, del, get, set, type UseStore } from 'idb-keyval';

let store: UseStore | undefined;
const open = () => (store ??= createStore('texts', 'texts'));

/** Long texts that this device keeps, by name, such as a fetched course. They reject where the browser stores nothing. */
export const keptTexts = {
  read: async (name: string): Promise<string | undefined> => get(name, open()),
  write: async (name: string, text: string): Promise<void> => set(name, text, open()),
  remove: async (name: string): Promise<void> => del(name, open()),
};
