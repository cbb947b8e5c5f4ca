export type Value = string | number | null;

/** One statement that SQLite and PostgreSQL both understand, with a value for each `?`. Answers its rows, those of RETURNING too. */
export type Run = <Row = Record<string, Value>>(sql: string, params?: Value[]) => Promise<Row[]>;

/** What the server keeps. */
export interface Store {
  /** Commits when `work` resolves, rolls back when it rejects. Inside, start no other one and wait for nothing but `run`. */
  transaction<T>(work: (run: Run) => Promise<T>): Promise<T>;
  close(): Promise<void>;
}

export interface Engine extends Store {
  /** Keeps other processes from changing the tables until this transaction ends. */
  lockTables(run: Run): Promise<unknown>;
}
