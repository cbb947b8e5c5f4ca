import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'libsql';
import type { Engine, Run, Value } from './Store';

const BUSY_TIMEOUT_MS = 10_000;
const MOST_PREPARED = 200;

/** A SQLite file in the folder. Its transactions run one at a time. */
export function fileEngine(folder: string): Engine {
  mkdirSync(folder, { recursive: true });
  const database = new Database(join(folder, 'store.db'));
  database.exec(`PRAGMA busy_timeout = ${BUSY_TIMEOUT_MS}; PRAGMA journal_mode = WAL`);
  const prepared = new Map<string, Database.Statement<Value[][]>>();
  let last: Promise<unknown> = Promise.resolve();

  const run: Run = async <Row>(sql: string, params: Value[] = []) => {
    if (prepared.size >= MOST_PREPARED) prepared.clear();
    if (!prepared.has(sql)) prepared.set(sql, database.prepare<Value[][]>(sql));
    return prepared.get(sql)!.all(params) as Row[];
  };

  async function atomic<T>(work: (run: Run) => Promise<T>): Promise<T> {
    database.exec('BEGIN IMMEDIATE');
    try {
      const value = await work(run);
      database.exec('COMMIT');
      return value;
    } catch (error) {
      if (database.inTransaction) database.exec('ROLLBACK');
      throw error;
    }
  }

  function inTurn<T>(job: () => Promise<T>): Promise<T> {
    const done = last.then(job);
    last = done.catch(() => {});
    return done;
  }

  return {
    transaction: (work) => inTurn(() => atomic(work)),
    close: () => inTurn(async () => void database.close()),
    // A transaction has the whole file.
    lockTables: async () => {},
  };
}
