/*
 * Keeps the plugin's entries in an IndexedDB store of their own, opened at first use and shared by
 * the three operations. A missing key reads as null.
 */
import { createStore, del, get, set, type UseStore } from 'idb-keyval';

let store: UseStore | undefined;
/** The phone's side of the plugin outlives the page, and so does this. */
const kept = () => (store ??= createStore('phone.secrets', 'entries'));

type Options = { prefixedKey: string; data?: string };

export default {
  internalGetItem: async ({ prefixedKey }: Options) => ({ data: (await get(prefixedKey, kept())) ?? null }),
  internalSetItem: ({ prefixedKey, data = '' }: Options) => set(prefixedKey, data, kept()),
  internalRemoveItem: async ({ prefixedKey }: Options) => {
    // Looked up before the deletion, because `del` doesn't tell whether the key existed.
    const success = (await get(prefixedKey, kept())) !== undefined;
    await del(prefixedKey, kept());
    return { success };
  },
};
