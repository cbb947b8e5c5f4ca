import { makeTables } from './declareTables';
import type { Engine, Store } from './Store';

/** PostgreSQL when there is an address, else a file in the folder. It has the tables that are declared by now. */
export async function openStore(folder: string, url?: string): Promise<Store> {
  const engine = await openEngine(folder, url);
  try {
    await engine.transaction(async (run) => {
      await engine.lockTables(run);
      await makeTables(run);
    });
    return engine;
  } catch (error) {
    await engine.close();
    throw error;
  }
}

async function openEngine(folder: string, url?: string): Promise<Engine> {
  if (!url) return (await import('./fileEngine')).fileEngine(folder);
  return (await import('./postgresEngine')).postgresEngine(url);
}
