import { serverStore } from '../store/serverStore';

const TABLES = ['accounts', 'synced_rows', 'sync_steps', 'sync_openings'];

/** For tests: answers what puts the account's part of the store back to how it is now. */
export async function backUpAccount(uid: number): Promise<() => Promise<void>> {
  const read = (table: string) => serverStore.transaction((run) => run(`SELECT * FROM ${table} WHERE uid = ?`, [uid]));
  const saved = await Promise.all(TABLES.map(read));
  return () =>
    serverStore.transaction(async (run) => {
      for (const [i, table] of TABLES.entries()) {
        await run(`DELETE FROM ${table} WHERE uid = ?`, [uid]);
        for (const row of saved[i]!) await run(`INSERT INTO ${table} VALUES (${Object.keys(row).map(() => '?')})`, Object.values(row));
      }
    });
}
