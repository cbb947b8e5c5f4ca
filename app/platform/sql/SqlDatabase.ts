import { clock } from '../clock';
import { Emitter } from '../Emitter';
import { Latch } from '../Latch';
import { DatabaseError, type DatabaseErrorCode, isNotKept } from './DatabaseError';
import type { KeptRows } from './KeptRows';
import type { Run, SqlEngine, Statement } from './SqlEngine';
import { createTouched, createTriggers, type TableKeys } from './touched';

type Events = {
  /** A change could not be stored. Its caller is told too, but the learner has to know whatever that caller makes of it. */
  refused: DatabaseErrorCode;
};

/** The change that the browser has refused may be the learner's last, and nothing else would bring it along. */
const RETRY_MS = 3000;

/**
 * One open database. Calls wait for each other, so that no caller's statement lands in another one's transaction.
 * A change to a kept table is stored when the call resolves. The first one that a browser refuses rejects, and "refused" comes
 * until it is stored. Those made meanwhile wait with it and resolve, so that a learner who has been told can go on.
 */
export class SqlDatabase extends Emitter<Events> {
  readonly #engine: SqlEngine;
  readonly #kept?: KeptRows;
  #last: Promise<unknown> = Promise.resolve();
  #isClosed = false;
  #willRetry = false;

  constructor(engine: SqlEngine, kept?: KeptRows) {
    super();
    this.#engine = engine;
    this.#kept = kept;
    this.takenOver = kept?.takenOver ?? new Latch();
  }

  /** Opens when another tab has this database, or has changed it and gone. What is written here from then on rejects. */
  readonly takenOver: Latch;

  /** Whether what the learner does is there again after a reload. */
  get isKept(): boolean {
    return this.#engine.isFile || (this.#kept !== undefined && !this.takenOver.isOpen);
  }

  run: Run = (...statement) =>
    this.#queue(async () => {
      const result = await this.#engine.run(...statement);
      if (result.changes) await this.#save();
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
      await createTouched(this.#engine);
      await this.#kept?.restore(this.#engine, keys);
      await this.#engine.runAll(createTriggers(keys));
    });

  /** Resolves when no call is left, also of those that follow from the ones under way. */
  async whenSettled(): Promise<void> {
    for (let last: unknown; last !== this.#last; await clock.wait(0)) {
      last = this.#last;
      await last;
    }
  }

  close = (): Promise<void> =>
    this.#queue(async () => {
      this.#isClosed = true;
      // A last chance for what the browser has refused so far. Whoever made those changes has been told.
      await this.#kept?.saveAgain(this.#engine).catch(() => {});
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
      await this.#save();
      return value;
    });
  }

  async #save(): Promise<void> {
    const isKnown = this.#kept?.isBehind;
    await this.#kept?.save(this.#engine).catch((error) => {
      if (!(isKnown && isNotKept(error))) throw error;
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
    done.catch((error) => {
      if (error instanceof DatabaseError) this.#onRefused(error.code);
    });
    return done;
  }

  #onRefused(code: DatabaseErrorCode): void {
    if (code === 'notKept' && !this.#willRetry) void this.#retry();
    this.trigger('refused', code);
  }

  async #retry(): Promise<void> {
    this.#willRetry = true;
    await clock.wait(RETRY_MS);
    this.#willRetry = false;
    // If it fails again, the next try is due.
    await this.#queue(async () => this.#kept?.saveAgain(this.#engine)).catch(() => {});
  }
}
