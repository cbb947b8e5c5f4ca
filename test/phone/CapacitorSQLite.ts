/*
 * Plays the native database plugin with sql.js, which runs SQLite in memory, and keeps each
 * database as a file in IndexedDB. `createConnection` registers a name, `open` loads its file, and
 * queries and changes work on that copy until `closeConnection` drops it. Changes go back to the
 * file after each call, or at the commit if a transaction is open. Where Android and iOS differ,
 * answers and errors follow the platform that `window.phone` has at the time.
 */
import type { CapacitorSQLitePlugin, capSQLiteSet } from '@capacitor-community/sqlite';
import { del, get, set } from 'idb-keyval';
import initSqlJs, { type Database, type SqlValue } from 'sql.js';
import wasmUrl from 'sql.js/dist/sql-wasm-browser.wasm?url';

type Named = { database?: string };
type Options = Named & { statement?: string; values?: SqlValue[] };

const databases = new Map<string, Database>();
const isIOS = () => window.phone.platform === 'ios';
const fileOf = (name: string) => `${name}SQLite.db`;

/** The phone's side outlives a reload of the page: there, a connection that was not closed still exists. */
const connections = {
  read: (): string[] => JSON.parse(sessionStorage.getItem('phone.connections') ?? '[]'),
  write: (names: string[]) => sessionStorage.setItem('phone.connections', JSON.stringify(names)),
};

function opened({ database: name = '' }: Named): Database {
  const database = databases.get(name);
  if (!database) throw new Error(`database ${name} not opened`);
  return database;
}

const number = (database: Database, expression: string) => database.exec(`SELECT ${expression}`)[0]!.values[0]![0] as number;
const inTransaction = new WeakSet<Database>();

/** The file is written with each commit. */
const write = async (options: Named) => {
  const database = opened(options);
  // `export` in sql.js closes the database and opens it again, which would end an open
  // transaction.
  if (!inTransaction.has(database)) await set(fileOf(options.database!), database.export());
};

/** Runs them all and answers as the plugin does: its count includes what triggers changed. */
async function change(options: Named, statements: capSQLiteSet[]) {
  const database = opened(options);
  const before = number(database, 'total_changes()');
  for (const { statement = '', values = [] } of statements) database.run(statement, values);
  // Both numbers belong to the open connection, so they are read before `write`, whose export
  // starts a new one. Two inserted rows with a trigger that adds one row each count as 4.
  const changes = { changes: number(database, 'total_changes()') - before, lastId: number(database, 'last_insert_rowid()') };
  await write(options);
  return { changes };
}

function step(options: Named, statement: 'BEGIN' | 'COMMIT' | 'ROLLBACK') {
  const database = opened(options);
  database.run(statement);
  if (statement === 'BEGIN') inTransaction.add(database);
  else inTransaction.delete(database);
}

/** On iOS a whole number would become a fraction. */
function refuseWholeNumbers(values: unknown[] = []) {
  // `1` is refused and so is `1.0`, which is the same number; `1.5` and the text `'1'` pass.
  if (isIOS() && values.some(Number.isInteger)) throw new Error('A whole number among the values');
}

export default {
  async createConnection({ database: name = '' }) {
    if (connections.read().includes(name)) throw new Error(`Connection ${name} already exists`);
    connections.write([...connections.read(), name]);
  },

  async open({ database: name = '' }) {
    if (!connections.read().includes(name)) throw new Error(`No available connection for database ${name}`);
    const sqlite = await initSqlJs({ locateFile: () => wasmUrl });
    // Without a file yet, `get` gives undefined and sql.js starts an empty database.
    databases.set(name, new sqlite.Database(await get(fileOf(name))));
  },

  async query(options: Options) {
    refuseWholeNumbers(options.values);
    // sql.js gives no result at all for a query without rows, so the column names are unknown too
    // and the answer is an empty list on both platforms.
    const [found] = opened(options).exec(options.statement!, options.values);
    if (!found) return { values: [] };
    const { columns, values } = found;
    // On Android a column named like `card.id` makes the query fail, so it needs an alias without
    // a dot.
    if (!isIOS() && columns.some((name) => name.includes('.'))) throw new Error(`Couldn't read row 0, col -1: ${columns}`);
    const rows = values.map((row) => Object.fromEntries(columns.map((name, i) => [name, row[i]])));
    // On iOS the first entry is no row but the list of columns: one row of `id` comes as `[{
    // ios_columns: ['id'] }, { id: 1 }]`.
    return { values: isIOS() ? [{ ios_columns: columns }, ...rows] : rows };
  },

  run: async (options: Options) => change(options, [options]),

  async executeSet({ set: statements = [], ...options }) {
    if (statements.length === 0) throw new Error('ExecuteSet: Must provide a non-empty set of SQL statements');
    for (const { values } of statements) refuseWholeNumbers(values);
    return change(options, statements);
  },

  async beginTransaction(options) {
    step(options, 'BEGIN');
    return { changes: { changes: 0 } };
  },

  async commitTransaction(options) {
    step(options, 'COMMIT');
    // `step` has already ended the transaction, so this `write` does export; before it, nothing
    // would be saved.
    await write(options);
    return { changes: { changes: 0 } };
  },

  async rollbackTransaction(options) {
    step(options, 'ROLLBACK');
    return { changes: { changes: 0 } };
  },

  async closeConnection({ database: name = '' }) {
    // Only Android minds a name that is not registered.
    if (!isIOS() && !connections.read().includes(name)) throw new Error(`No available connection for database ${name}`);
    // After a reload a name can still be registered while no database is open in memory, hence the
    // `?.`.
    databases.get(name)?.close();
    databases.delete(name);
    connections.write(connections.read().filter((one) => one !== name));
  },

  async deleteDatabase(options) {
    // The database must be open. Its connection stays registered until `closeConnection`.
    opened(options).close();
    databases.delete(options.database!);
    await del(fileOf(options.database!));
  },
} satisfies Partial<CapacitorSQLitePlugin>;
