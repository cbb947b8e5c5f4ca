import { shell } from '../shell';
import { unlessAborted } from '../unlessAborted';
import { KeptRows } from './KeptRows';
import { PageSqlite } from './PageSqlite';
import { PhoneSqlite } from './PhoneSqlite';
import { SqlDatabase } from './SqlDatabase';

type Options = {
  /** Whether a browser keeps the learner's rows: not where the account is the store. */
  keep?: boolean;
  /** Takes the database from the tab that has it. Without this, opening it rejects with the code "otherTab". */
  takeOver?: boolean;
  /** Ends the wait, also for a database that never opens. */
  signal?: AbortSignal;
};

/**
 * Opens a database by name: on a phone its file, in a browser an empty one in the page. See `keep` for what comes back there.
 * Close it before you open the same one again.
 */
export async function openDatabase(name: string, { signal, ...options }: Options = {}): Promise<SqlDatabase> {
  if (shell.isNative()) return new SqlDatabase(await PhoneSqlite.open(name, signal));
  const opening = openInPage(name, options);
  if (!signal) return opening;
  return unlessAborted(opening, signal).catch((error) => {
    opening.then((late) => late.close()).catch(() => {});
    throw error;
  });
}

async function openInPage(name: string, { keep = true, takeOver }: Omit<Options, 'signal'>): Promise<SqlDatabase> {
  // The engine loads while the rows are read.
  const opening = PageSqlite.open();
  opening.catch(() => {});
  const kept = keep ? await KeptRows.open(name, takeOver) : undefined;
  try {
    return new SqlDatabase(await opening, kept);
  } catch (error) {
    kept?.close();
    throw error;
  }
}
