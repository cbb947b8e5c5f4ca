import type { Database, Statement as Prepared, SqlJsStatic } from 'sql.js';
import wasmUrl from 'sql.js/dist/sql-wasm-browser.wasm?url';
import { joinInserts } from './joinInserts';
import type { SqlEngine, SqlResult, SqlRow, SqlValue, Statement } from './SqlEngine';

const MOST_PREPARED = 200;

let sqlite: Promise<SqlJsStatic> | undefined;

/** Worth calling early: the first database waits for it. */
export function loadSqlite(): Promise<SqlJsStatic> {
  sqlite ??= load().catch((error) => {
    sqlite = undefined;
    throw error;
  });
  return sqlite;
}

async function load(): Promise<SqlJsStatic> {
  if (import.meta.env.SSR) return (await import('sql.js')).default();
  // Left to itself, the engine's script asks for its binary only once it has arrived.
  const [{ default: initSqlJs }, compiled] = await Promise.all([import('sql.js'), compileBinary().catch(() => undefined)]);
  // Its own way also copes with a host that gives the binary a wrong type.
  if (!compiled) return initSqlJs({ locateFile: () => wasmUrl });
  return new Promise((resolve, reject) => {
    const instantiateWasm: EmscriptenModule['instantiateWasm'] = (imports, use) =>
      void WebAssembly.instantiate(compiled, imports).then(use).catch(reject);
    initSqlJs({ instantiateWasm }).then(resolve, reject);
  });
}

const compileBinary = async () => WebAssembly.compileStreaming(fetch(wasmUrl));

/** SQLite in the page's memory: every call answers at once, and a reload forgets everything. Runs in browsers and in Node. */
export class PageSqlite implements SqlEngine {
  readonly isFile = false;
  readonly #db: Database;
  readonly #prepared = new Map<string, Prepared>();

  private constructor(db: Database) {
    this.#db = db;
    // The file lies in memory and is ours alone: without locks and a journal file, small statements take a fifth of the time.
    db.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = MEMORY; PRAGMA temp_store = MEMORY');
  }

  static open = async () => new PageSqlite(new (await loadSqlite()).Database());

  run(...[sql, params = []]: Statement): SqlResult {
    const { names, rows } = this.#use(sql, (statement) => {
      statement.bind(params.map(exact));
      return read(statement);
    });
    if (names.length) return { rows, insertId: 0, changes: 0 };
    const changes = this.#db.getRowsModified();
    return { rows, insertId: changes && this.#lastInsertId(), changes };
  }

  runAll(statements: Statement[]): void {
    for (const [sql, params = []] of joinInserts(statements)) this.#use(sql, (statement) => statement.run(params.map(exact)));
  }

  step = (step: 'BEGIN' | 'COMMIT' | 'ROLLBACK') => void this.run(step);
  close = () => this.#db.close();
  remove = this.close;

  #lastInsertId = () => this.#use('SELECT last_insert_rowid()', (statement) => statement.get([])[0] as number);

  #use<T>(sql: string, work: (statement: Prepared) => T): T {
    const statement = this.#prepared.get(sql) ?? this.#prepare(sql);
    try {
      return work(statement);
    } finally {
      // One that still stands on a row would block a commit.
      statement.reset();
    }
  }

  #prepare(sql: string): Prepared {
    const statement = this.#db.prepare(sql);
    const [oldest] = this.#prepared;
    if (oldest && this.#prepared.size >= MOST_PREPARED) {
      this.#prepared.delete(oldest[0]);
      oldest[1].free();
    }
    this.#prepared.set(sql, statement);
    return statement;
  }
}

/** The engine binds whole numbers of more than 32 bits as fractions, and a text column would keep "1700000000000.0". */
const exact = (value: SqlValue) =>
  (Number.isSafeInteger(value) && value !== ((value as number) | 0) ? BigInt(value as number) : value) as SqlValue;

/** Filling plain objects column by column is several times as fast as the engine's own row objects. */
function read(statement: Prepared) {
  const rows: SqlRow[] = [];
  let more = statement.step();
  const names = statement.getColumnNames();
  for (; more; more = statement.step()) {
    const values = statement.get();
    const row: SqlRow = {};
    for (let i = 0; i < names.length; i++) row[names[i]!] = values[i] as SqlValue;
    rows.push(row);
  }
  return { names, rows };
}
