import { createStore, promisifyRequest } from 'idb-keyval';
import { random } from '../random';
import { DatabaseError } from './DatabaseError';
import type { SqlRow } from './SqlEngine';
import type { Touched } from './touched';

/** A deleted row stays as its mark alone: the deletion may still have to be told elsewhere. */
export type StoredRow = Touched & { row: SqlRow | null };

const OWNER = 'owner';
/** Keys that are lists, as those of rows are, come after all others. */
const rowKeys = () => IDBKeyRange.lowerBound([]);

/** Rows in the browser's own database. Only who claimed them last can change them. */
export class RowStore {
  readonly #use;
  readonly #me = random.uuid();

  constructor(name: string) {
    this.#use = createStore(name, 'rows');
  }

  /** Answers all rows, those of one table together and in the order of their keys. */
  async claim(): Promise<StoredRow[]> {
    return this.#use('readwrite', (store) => {
      store.put(this.#me, OWNER);
      return promisifyRequest<StoredRow[]>(store.getAll(rowKeys()));
    });
  }

  /** All rows or none. */
  write = (rows: StoredRow[]): Promise<void> =>
    this.#change((store) => {
      for (const row of rows) store.put(row, [row.name, row.id]);
    });

  clear = (): Promise<void> => this.#change((store) => store.delete(rowKeys()));

  #change = (change: (store: IDBObjectStore) => void): Promise<void> =>
    this.#use('readwrite', async (store) => {
      if ((await promisifyRequest(store.get(OWNER))) !== this.#me) throw new DatabaseError('otherTab');
      change(store);
      return promisifyRequest(store.transaction);
    });
}
