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
const readOwner = (store: IDBObjectStore) => promisifyRequest<string | undefined>(store.get(OWNER));

/** Rows in the browser's own database. Only who claimed them last can change them. */
export class RowStore {
  readonly #use;
  readonly #me = random.uuid();
  /** Whose name stands in the store as long as nobody else claims it. */
  #owner?: string;

  constructor(name: string) {
    this.#use = createStore(name, 'rows');
  }

  /** Answers all rows, those of one table together and in the order of their keys. */
  claim = async (): Promise<StoredRow[]> =>
    this.#use('readwrite', async (store) => {
      const [owner, rows] = await Promise.all([readOwner(store), promisifyRequest<StoredRow[]>(store.getAll(rowKeys()))]);
      this.#owner = owner;
      // A browser without room still shows what it has. The first write that succeeds makes the claim good.
      await this.#commit(store).catch(() => {});
      return rows;
    });

  /** All rows or none. `wasEmptied`: the browser has lost those that were written before. */
  write = (rows: StoredRow[]): Promise<{ wasEmptied: boolean }> =>
    this.#change((store) => {
      for (const row of rows) store.put(row, [row.name, row.id]);
    });

  clear = async (): Promise<void> => void (await this.#change((store) => store.delete(rowKeys())));

  #change = (change: (store: IDBObjectStore) => void) =>
    this.#use('readwrite', async (store) => {
      const owner = await readOwner(store);
      const wasEmptied = owner === undefined && this.#owner !== undefined;
      if (owner !== this.#owner && !wasEmptied) throw new DatabaseError('otherTab');
      await this.#commit(store, change);
      return { wasEmptied };
    });

  async #commit(store: IDBObjectStore, change?: (store: IDBObjectStore) => void): Promise<void> {
    try {
      store.put(this.#me, OWNER);
      change?.(store);
    } catch (error) {
      // Left alone, the browser would store what it has been given so far.
      store.transaction.abort();
      throw error;
    }
    await promisifyRequest(store.transaction);
    this.#owner = this.#me;
  }
}
