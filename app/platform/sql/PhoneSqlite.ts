import { registerPlugin } from '@capacitor/core';
import type { CapacitorSQLitePlugin } from '@capacitor-community/sqlite';
import { unlessAborted } from '../unlessAborted';
import { DatabaseError } from './DatabaseError';
import type { SqlEngine, SqlResult, SqlRow, SqlValue, Statement } from './SqlEngine';

const plugin = registerPlugin<CapacitorSQLitePlugin>('CapacitorSQLite');
const steps = { BEGIN: 'beginTransaction', COMMIT: 'commitTransaction', ROLLBACK: 'rollbackTransaction' } as const;

/** As many values as every SQLite binds in one statement. */
const MOST_VALUES = 999;

/** The phone's own SQLite, in a file, through its plugin. Each call is a message to the phone. */
export class PhoneSqlite implements SqlEngine {
  readonly isFile = true;
  readonly #database: string;

  private constructor(database: string) {
    this.#database = database;
  }

  /**
   * An opening that is given up does nothing more: the plugin tells connections by the database's name alone, so a step that
   * comes late would hit the one that was opened since. The next opening closes whatever it has left.
   */
  static async open(database: string, signal = new AbortController().signal): Promise<PhoneSqlite> {
    const steps = [
      // The phone's side outlives a reload of the page, with the connection and the transaction that were open.
      () => plugin.rollbackTransaction({ database }).catch(() => {}),
      () => plugin.closeConnection({ database }).catch(() => {}),
      () => plugin.createConnection({ database, version: 1, encrypted: false, mode: 'no-encryption' }),
      () => plugin.open({ database }),
    ];
    for (const step of steps) await unlessAborted<unknown>(step(), signal);
    return new PhoneSqlite(database);
  }

  async run(...statement: Statement): Promise<SqlResult> {
    if (/^\s*(select|with|pragma)\b/i.test(statement[0])) return { rows: await this.#query(...statement), insertId: 0, changes: 0 };
    const { changes: done } = await plugin.run({ database: this.#database, ...message(...statement), transaction: false }).catch(explain);
    // The plugin also counts what triggers changed.
    const changes = done?.changes && done.changes > 1 ? await this.#changes() : (done?.changes ?? 0);
    return { rows: [], insertId: changes && (done?.lastId ?? 0), changes };
  }

  async runAll(statements: Statement[]): Promise<void> {
    const set = joinInserts(statements).map((statement) => message(...statement));
    if (set.length) await plugin.executeSet({ database: this.#database, set, transaction: false }).catch(explain);
  }

  step = async (step: 'BEGIN' | 'COMMIT' | 'ROLLBACK') => void (await plugin[steps[step]]({ database: this.#database }).catch(explain));
  close = () => plugin.closeConnection({ database: this.#database });

  async remove(): Promise<void> {
    await plugin.deleteDatabase({ database: this.#database });
    await this.close();
  }

  async #query(...statement: Statement): Promise<SqlRow[]> {
    const { values: rows = [] } = await plugin.query({ database: this.#database, ...message(...statement) });
    // On iOS the column names come first.
    return rows[0]?.ios_columns ? rows.slice(1) : rows;
  }

  #changes = async () => (await this.#query('SELECT changes() AS changes'))[0]!.changes as number;
}

/** The plugin hands on SQLite's own words, and no code. */
function explain(error: Error): never {
  const isRefusal = /disk is full|disk I\/O error|readonly database/i.test(error.message);
  throw isRefusal ? new DatabaseError('notWritten', { cause: error }) : error;
}

/**
 * iOS binds a whole number as a fraction, and a text column would keep "5.0".
 * Written into the statement it is a whole number everywhere.
 */
function message(...[sql, params = []]: Statement) {
  const values: SqlValue[] = [];
  let next = 0;
  const statement = sql.replace(/'[^']*'|"[^"]*"|\?/g, (part) => {
    if (part !== '?') return part;
    const value = params[next++] ?? null;
    if (Number.isSafeInteger(value)) return `(${value})`;
    values.push(value);
    return part;
  });
  return { statement, values };
}

/** Makes one statement of inserts that differ in their values only: the plugin prepares each statement anew. */
function joinInserts(statements: Statement[]): Statement[] {
  const joined: Statement[] = [];
  for (let start = 0, end: number; start < statements.length; start = end) {
    const [sql, params = []] = statements[start]!;
    const row = /\bVALUES\s*(\([?,\s]+\))$/i.exec(sql)?.[1];
    const most = start + (row ? Math.floor(MOST_VALUES / params.length) : 1);
    for (end = start + 1; end < most && statements[end]?.[0] === sql; ) end++;
    joined.push([sql + `, ${row}`.repeat(end - start - 1), statements.slice(start, end).flatMap(([, values = []]) => values)]);
  }
  return joined;
}
