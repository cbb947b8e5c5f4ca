import { folders } from '../folders';
import { openStore } from './openStore';
import type { Store } from './Store';

let opened: Promise<Store> | undefined;

/** The store of this server. It opens when it is first needed, and tries again after a failure. */
export const serverStore: Store = {
  async transaction(work) {
    opened ??= openStore(folders.data, process.env.DATABASE_URL).catch((error) => {
      opened = undefined;
      throw error;
    });
    return (await opened).transaction(work);
  },

  async close() {
    const closing = opened;
    opened = undefined;
    await (await closing)?.close();
  },
};
