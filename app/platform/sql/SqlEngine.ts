export type SqlValue = string | number | null;
export type SqlRow = Record<string, SqlValue>;

/** `insertId` is the row that an INSERT made, 0 when it made none; `changes` counts what INSERT, UPDATE and DELETE changed. */
export type SqlResult = { rows: SqlRow[]; insertId: number; changes: number };

/** One statement, and a value for each `?` in it, in order. */
export type Statement = [sql: string, params?: SqlValue[]];
export type Run = (...statement: Statement) => Promise<SqlResult>;

type Answer<T> = T | Promise<T>;

/** What an engine does for `SqlDatabase`, which sees to it that nobody's statements mix. */
export interface SqlEngine {
  /** Whether a change outlives the page by itself. */
  readonly isFile: boolean;
  run(...statement: Statement): Answer<SqlResult>;
  /** Many statements without an answer. Those with the same text are cheapest one after the other. */
  runAll(statements: Statement[]): Answer<void>;
  step(step: 'BEGIN' | 'COMMIT' | 'ROLLBACK'): Answer<void>;
  close(): Answer<void>;
  /** Closes the database and deletes what is stored of it. */
  remove(): Answer<void>;
}
