import { chmodSync, existsSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setImmediate, setTimeout as wait } from 'node:timers/promises';
import Database from 'libsql';
import { oneAtATime } from '../../app/platform/oneAtATime';
import type { Engine, Run, Value } from './Store';

const BUSY_TIMEOUT_MS = 10_000;
const MOST_PREPARED = 200;
/** No more are waited for. */
const LARGEST_GROUP = 50;
/** What lasts longer has kept the process from others, who get as much time before the next of the group, up to the second figure. */
const [SHORT_MS, LONGEST_PAUSE_MS] = [3, 100];

type Waiting = { work(run: Run): Promise<unknown>; resolve(value: unknown): void; reject(error: unknown): void };

/** Learners' addresses lie in it. SQLite gives the files that it adds the mode of the first. */
function keepPrivate(file: string): void {
  try {
    for (const name of [file, `${file}-wal`, `${file}-shm`]) if (existsSync(name)) chmodSync(name, 0o600);
  } catch (error) {
    // Only the owner may, and some mounted folders know no modes.
    console.error(`Other users of this machine may be able to read the store: ${(error as Error).message}`);
  }
}

/** A SQLite file in the folder. Its transactions run one at a time; those that come together share the commit, which waits for the disk. */
export function fileEngine(folder: string): Engine {
  mkdirSync(folder, { recursive: true });
  const file = join(folder, 'store.db');
  const database = new Database(file);
  keepPrivate(file);
  database.exec(`PRAGMA busy_timeout = ${BUSY_TIMEOUT_MS}; PRAGMA journal_mode = WAL`);
  const prepared = new Map<string, Database.Statement<Value[][]>>();
  const waiting: Waiting[] = [];
  const inTurn = oneAtATime();

  const run: Run = async <Row>(sql: string, params: Value[] = []) => {
    if (prepared.size >= MOST_PREPARED) prepared.clear();
    if (!prepared.has(sql)) prepared.set(sql, database.prepare<Value[][]>(sql));
    return prepared.get(sql)!.all(params) as Row[];
  };

  /** A failure takes back only its own work, unless it has ended the whole group, as a full disk does. */
  async function attempt({ work, resolve, reject }: Waiting): Promise<() => void> {
    database.exec('SAVEPOINT work');
    try {
      const value = await work(run);
      database.exec('RELEASE work');
      return () => resolve(value);
    } catch (error) {
      if (!database.inTransaction) throw error;
      database.exec('ROLLBACK TO work; RELEASE work');
      return () => reject(error);
    }
  }

  /** Nobody hears of an outcome before all of the group is on the disk. */
  async function commit(group: Waiting[]): Promise<void> {
    try {
      database.exec('BEGIN IMMEDIATE');
      const outcomes = [];
      let took = 0;
      for (const one of group) {
        if (took > SHORT_MS) await wait(Math.min(took, LONGEST_PAUSE_MS));
        const start = performance.now();
        outcomes.push(await attempt(one));
        took = performance.now() - start;
      }
      database.exec('COMMIT');
      for (const tell of outcomes) tell();
    } catch (error) {
      for (const { reject } of group) reject(error);
      if (database.open && database.inTransaction) database.exec('ROLLBACK');
    }
  }

  /** Waits only while every turn of the event loop brings another transaction. */
  async function gather(): Promise<Waiting[]> {
    for (let seen = 0; seen < waiting.length && waiting.length < LARGEST_GROUP; await setImmediate()) seen = waiting.length;
    return waiting.splice(0);
  }

  return {
    transaction: <T>(work: (run: Run) => Promise<T>) =>
      new Promise<T>((resolve, reject) => {
        if (waiting.push({ work, resolve, reject }) === 1) void inTurn(async () => commit(await gather()));
      }),
    close: () => inTurn(async () => void database.close()),
    // A transaction has the whole file.
    lockTables: async () => {},
  };
}
