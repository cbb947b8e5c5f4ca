import type { SqlDatabase } from '../../platform/sql/SqlDatabase';
import type { Run, SqlValue, Statement } from '../../platform/sql/SqlEngine';

/** The one way from the app to SQL: it runs statements on the database of the active course. */
class Executor {
  /** The open database; `DB` puts it here. */
  database?: SqlDatabase;
  #pause: Promise<unknown> = Promise.resolve();

  /** Statements wait until this is over, whatever comes of it, and then go to the database that is there. */
  pauseDuring<T>(work: Promise<T>): Promise<T> {
    this.#pause = work.catch(() => {});
    return work;
  }

  run: Run = async (...statement) => (await this.#open()).run(...statement);

  /** The rows of a query, each as an object keyed by column name. */
  async select<Row extends object = Record<string, SqlValue>>(sql: string, params?: SqlValue[]): Promise<Row[]> {
    return (await this.run(sql, params)).rows as Row[];
  }

  /** All statements or none. */
  async batch(statements: Statement[]): Promise<void> {
    return (await this.#open()).batch(statements);
  }

  /** Commits when `work` resolves, rolls back when it rejects. Inside, use only the `run` that `work` is given. */
  async transaction<T>(work: (run: Run) => Promise<T>): Promise<T> {
    return (await this.#open()).transaction(work);
  }

  /** Resolves when what is under way has been written, or has failed. */
  async whenSettled(): Promise<void> {
    await this.#pause;
    await this.database?.whenSettled();
  }

  async #open(): Promise<SqlDatabase> {
    await this.#pause;
    if (!this.database) throw new Error('No database is open');
    return this.database;
  }
}

export const DBSQL = new Executor();
