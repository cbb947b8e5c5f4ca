/**
 * Hosts, ids and keys of one deployment. Everything here can be set at build time as `VITE_` and the name,
 * and has a default that works with the local server.
 */
const env = import.meta.env ?? {};
const local = (path: string) => new URL(path, globalThis.location?.origin ?? 'http://localhost:5173').href;
const setting = (name: string, fallback: string): string => env[`VITE_${name}`] ?? fallback;

export const settings = {
  /** Sync and account server, without a closing "/". */
  syncHost: setting('SYNC_HOST', local('/api/sync')),
  /** The bucket that holds content, strings and sounds, with a closing "/". */
  storageHost: setting('STORAGE_HOST', local('/api/storage/')),
};
