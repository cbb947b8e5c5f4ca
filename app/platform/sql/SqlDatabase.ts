import { Latch } from '../Latch';
import type { KeptRows } from './KeptRows';
import type { Run, SqlEngine, Statement } from './SqlEngine';
import { CREATE_TOUCHED, createTriggers, type TableKeys } from './touched';

/**
 * One open database. Calls wait for each other, so that no caller's statement lands in another one's transaction.
 * A change to a kept table is stored when the call resolves.
 */
export class SqlDatabase {
  readonly #engine: SqlEngine;
  readonly #kept?: KeptRows;
  #last: Promise<unknown> = Promise.resolve();
  #isClosed = false;

  constructor(engine: SqlEngine, kept?: KeptRows) {
    this.#engine = engine;
    this.#kept = kept;
    this.takenOver = kept?.takenOver ?? new Latch();
  }

  /** Opens when another tab has taken this database over. What is written here from then on rejects. */
  readonly takenOver: Latch;

  /** Whether what the learner does is there again after a reload. */
  get isKept(): boolean {
    return this.#engine.isFile || (this.#kept !== undefined && !this.takenOver.isOpen);
  }

  run: Run = (...statement) =>
    this.#queue(async () => {
      const result = await this.#engine.run(...statement);
      if (result.changes) await this.#kept?.save(this.#engine);
      return result;
    });

  /** All statements or none. */
  batch = (statements: Statement[]): Promise<void> => this.#atomic(async () => this.#engine.runAll(statements));

  /** Commits when `work` resolves, rolls back when it rejects. Inside, use only the `run` that `work` is given: all others wait. */
  transaction = <T>(work: (run: Run) => Promise<T>): Promise<T> =>
    this.#atomic(async () => {
      let open = true;
      const run: Run = async (...statement) => {
        if (!open) throw new Error(`This transaction is over: ${statement[0]}`);
        return this.#engine.run(...statement);
      };
      return work(run).finally(() => (open = false));
    });

  /**
   * From now on every change to these tables is noted in the table `touched`, and in a browser their rows are kept. Those of
   * last time come back first, so call this when the tables are there and before anything is written into them.
   */
  keep = (keys: TableKeys): Promise<void> =>
    this.#atomic(async () => {
      await this.#engine.run(CREATE_TOUCHED);
      await this.#kept?.restore(this.#engine, keys);
      await this.#engine.runAll(createTriggers(keys));
    });

  close = (): Promise<void> =>
    this.#queue(async () => {
      this.#isClosed = true;
      this.#kept?.close();
      await this.#engine.close();
    });

  /** Closes the database and deletes what is stored of it. */
  remove = (): Promise<void> =>
    this.#queue(async () => {
      this.#isClosed = true;
      await this.#kept?.remove();
      await this.#engine.remove();
    });

  #atomic<T>(work: () => Promise<T>): Promise<T> {
    return this.#queue(async () => {
      await this.#engine.step('BEGIN');
      let value: T;
      try {
        value = await work();
        await this.#engine.step('COMMIT');
      } catch (error) {
        await this.#rollBack();
        throw error;
      }
      await this.#kept?.save(this.#engine);
      return value;
    });
  }

  async #rollBack(): Promise<void> {
    try {
      await this.#engine.step('ROLLBACK');
    } catch {
      // After some failures SQLite has done it already. The first error is the one to tell.
    }
  }

  #queue<T>(job: () => Promise<T>): Promise<T> {
    const done = this.#last.then(() => {
      if (this.#isClosed) throw new Error('This database is closed');
      return job();
    });
    this.#last = done.catch(() => {});
    return done;
  }
}
