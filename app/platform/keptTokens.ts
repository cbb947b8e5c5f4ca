import { createStore, del, get, set } from 'idb-keyval';

type Sealed = { key: CryptoKey; iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer };

const CIPHER = 'AES-GCM';
const store = createStore('secrets', 'tokens');

/** Tokens that outlast a reload of the page, each encrypted with a key that the browser lets scripts use but not read. */
export const keptTokens = {
  /** Null when there is none, or none that can be read. */
  async get(name: string): Promise<string | null> {
    try {
      const sealed = await get<Sealed>(name, store);
      return sealed
        ? new TextDecoder().decode(await crypto.subtle.decrypt({ name: CIPHER, iv: sealed.iv }, sealed.key, sealed.data))
        : null;
    } catch {
      return null;
    }
  },

  /** Answers whether it is kept: a browser may block its storage, and has no cryptography on a page without HTTPS. */
  async set(name: string, token: string): Promise<boolean> {
    try {
      const key = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, ['encrypt', 'decrypt']);
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const data = await crypto.subtle.encrypt({ name: CIPHER, iv }, key, new TextEncoder().encode(token));
      await set(name, { key, iv, data } satisfies Sealed, store);
      return true;
    } catch {
      return false;
    }
  },

  /** Rejects only when the token is still there. */
  async remove(name: string): Promise<void> {
    try {
      await del(name, store);
    } catch (error) {
      if (await keptTokens.get(name)) throw error;
    }
  },
};
