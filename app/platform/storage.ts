/** A browser may block the storage or fill it up. Even naming it can then throw. */
function attempt<T>(use: (kept: Storage) => T): T | null {
  try {
    return use(localStorage);
  } catch {
    return null;
  }
}

/** Texts that this device keeps, by key. Where the storage is blocked, reads give null and writes do nothing. */
export const storage = {
  get: (key: string) => attempt((kept) => kept.getItem(key)),
  set: (key: string, text: string) => void attempt((kept) => kept.setItem(key, text)),
  entries: (): [key: string, text: string][] => attempt((kept) => Object.entries(kept)) ?? [],
  remove: (key: string) => void attempt((kept) => kept.removeItem(key)),
};
