import { HTTPException } from 'hono/http-exception';

/** An app gives its request up after 31 seconds, and needs some of them for the rest. */
export const PATIENCE_MS = 15_000;
/** What lasts longer, or hangs, as on a database that does not answer, keeps others waiting no longer. */
export const LONGEST_TURN_MS = 5000;
/** Of one owner: a class that shares an account syncs all at once. */
const LONGEST_LINE = 200;

type Visit = {
  /** Whose work it is. */
  owner: unknown;
  /** How much room it takes. */
  size: number;
  /** Gone once the client has hung up. */
  request: { readonly isGone: boolean };
  /** The owner's next work begins only when the place is free again: who sends much without a pause would leave others no time. */
  isLong?: boolean;
};
type Waiting = Visit & { admit(): void; giveUp(): void };

export const later = () => new HTTPException(503, { message: 'The server is busy. Try again later.' });

/** Has room for so much at a time, and for one piece of work of each owner. Others wait for a while, and the smallest goes first. */
export class Room {
  readonly #line = new Set<Waiting>();
  /** Whose work is under way. */
  readonly #owners = new Set<unknown>();
  #free: number;

  constructor(readonly size: number) {
    this.#free = size;
  }

  /**
   * Rejects with 503 when there is no room in time, or too many of the owner's wait already. Who needs more than there is gets the
   * whole room. The place stays taken for as long again as the work has lasted, and the process can serve others.
   */
  async use<T>(visit: Visit, work: () => Promise<T>): Promise<T> {
    const size = Math.min(visit.size, this.size);
    await this.#wait({ ...visit, size });
    const start = performance.now();
    let hasTurn = true;
    const endTurn = () => {
      clearTimeout(turn);
      if (hasTurn) this.#owners.delete(visit.owner);
      hasTurn = false;
      this.#admit();
    };
    const turn = setTimeout(endTurn, LONGEST_TURN_MS).unref();
    const leave = () => {
      this.#free += size;
      endTurn();
    };
    return work().finally(() => {
      if (!visit.isLong) endTurn();
      setTimeout(leave, performance.now() - start);
    });
  }

  #wait(visit: Visit): Promise<void> {
    return new Promise((resolve, reject) => {
      const giveUp = () => {
        clearTimeout(timer);
        this.#line.delete(waiting);
        reject(later());
      };
      const timer = setTimeout(giveUp, PATIENCE_MS);
      const waiting = { ...visit, giveUp, admit: () => resolve(clearTimeout(timer)) };
      for (const other of this.#line) if (other.request.isGone) other.giveUp();
      this.#line.add(waiting);
      this.#admit();
      if ([...this.#line].filter(({ owner }) => owner === visit.owner).length > LONGEST_LINE) giveUp();
    });
  }

  #admit(): void {
    for (;;) {
      const [next] = [...this.#line].filter(({ owner }) => !this.#owners.has(owner)).sort((one, other) => one.size - other.size);
      if (!next || next.size > this.#free) return;
      this.#line.delete(next);
      this.#owners.add(next.owner);
      this.#free -= next.size;
      next.admit();
    }
  }
}
