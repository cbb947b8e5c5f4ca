import { createStore, promisifyRequest } from 'idb-keyval';
import { DatabaseError } from './DatabaseError';
import type { SqlRow } from './SqlEngine';
import type { Touched } from './touched';

/** A deleted row stays as its mark alone: the deletion may still have to be told elsewhere. */
export type StoredRow = Touched & { row: SqlRow | null };

/** No tab stays open while the app is started that often in others. */
const CLAIMS_KEPT = 200;

/** Keys that are numbers, as those of claims are, come before all others; lists, as those of rows are, after them. */
const claimKeys = (last = Infinity) => IDBKeyRange.upperBound(last);
const rowKeys = () => IDBKeyRange.lowerBound([]);

/**
 * Rows in the browser's own database. Only who claimed them last can change them.
 *
 * Claims are numbered, and each leaves its number as a key. A change begins by adding the number after the writer's own: the
 * browser refuses that, and the whole change with it, when there is a later claim. To read first and write then would be
 * plainer, but after a tap the browser holds answers back until it has drawn a frame.
 */
export class RowStore {
  readonly #use;
  /** The last claim that this tab knows of: its own, once that is stored. */
  #lastClaim = 0;
  #hasClaimed = false;

  constructor(name: string) {
    this.#use = createStore(name, 'rows');
  }

  /** Answers all rows, those of one table together and in the order of their keys. */
  claim = async (): Promise<StoredRow[]> =>
    this.#use('readwrite', async (store) => {
      const [claims, rows] = await Promise.all([
        promisifyRequest(store.getAllKeys(claimKeys())),
        promisifyRequest<StoredRow[]>(store.getAll(rowKeys())),
      ]);
      this.#lastClaim = Number(claims.at(-1) ?? 0);
      // A browser without room still shows what it has. The first write that succeeds makes the claim good.
      await this.#commit(store, () => store.delete(claimKeys(this.#lastClaim - CLAIMS_KEPT))).catch(() => {});
      return rows;
    });

  /** All rows or none. `wasEmptied`: the browser has lost those that were written before. */
  write = (rows: StoredRow[]): Promise<{ wasEmptied: boolean }> =>
    this.#use('readwrite', async (store) => {
      const known = this.#lastClaim > 0 ? store.count(this.#lastClaim) : undefined;
      await this.#commit(store, () => {
        for (const row of rows) store.put(row, [row.name, row.id]);
      });
      return { wasEmptied: known?.result === 0 };
    });

  /** Whether another page has claimed the rows after this one. */
  isClaimedSince = async (): Promise<boolean> => {
    const later = IDBKeyRange.bound(this.#lastClaim, Infinity, true);
    return (await this.#use('readonly', (store) => promisifyRequest(store.count(later)))) > 0;
  };

  clear = (): Promise<void> => this.#use('readwrite', (store) => this.#commit(store, () => store.delete(rowKeys())));

  async #commit(store: IDBObjectStore, change: () => void): Promise<void> {
    const { transaction } = store;
    const next = this.#lastClaim + 1;
    const mine = this.#hasClaimed ? this.#lastClaim : next;
    const probe = store.add(true, next);
    try {
      store.delete(next);
      store.put(true, mine);
      change();
      transaction.commit();
    } catch (error) {
      // Left alone, the browser would store what it has been given so far.
      transaction.abort();
      throw error;
    }
    await promisifyRequest(transaction).catch((error) => {
      throw probe.readyState === 'done' && probe.error?.name === 'ConstraintError' ? new DatabaseError('otherTab') : error;
    });
    this.#lastClaim = mine;
    this.#hasClaimed = true;
  }
}
