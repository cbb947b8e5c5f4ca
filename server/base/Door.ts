import type { HttpBindings } from '@hono/node-server';
import type { Context } from 'hono';
import { LONGEST_TURN_MS, later, PATIENCE_MS } from './Room';

const LONGEST_LINE = 300;

type Piece = { askers: Context[]; owner: unknown; place: number; since: number; begin(): void; refuse(): void };

/**
 * For work that keeps the process, its few threads or the store busy: lets in one piece at a time. Each kind of work has a door of
 * its own, so that a flood of one keeps nobody from another.
 */
export class Door {
  /** By place. */
  #line: Piece[] = [];
  #current: Piece | undefined;

  /** With `isFair`, the door stays shut for as long again after each piece, in which the process can serve others. */
  constructor(readonly options: { isFair?: boolean } = {}) {}

  /**
   * Passes over work whose askers have all hung up. Each owner's first piece comes before anyone's second, so that an account which
   * is used for a flood stands in nobody's way. Rejects with 503 when the line is too long, or takes too long.
   */
  async pass<T>(askers: Context[], work: () => Promise<T>, owner?: unknown): Promise<T> {
    const piece = await this.#wait(askers, owner);
    setTimeout(() => this.#end(piece), LONGEST_TURN_MS).unref();
    const start = performance.now();
    return work().finally(() => {
      if (this.options.isFair) setTimeout(() => this.#end(piece), performance.now() - start);
      else this.#end(piece);
    });
  }

  #wait(askers: Context[], owner: unknown): Promise<Piece> {
    return new Promise((resolve, reject) => {
      const place = this.#placeFor(owner);
      const refuse = () => reject(later());
      const piece: Piece = { askers, owner, place, since: performance.now(), begin: () => resolve(piece), refuse };
      this.#line = [...this.#line, piece].sort((one, other) => one.place - other.place);
      if (this.#line.length > LONGEST_LINE) this.#line.pop()!.refuse();
      if (!this.#current) this.#beginNext();
    });
  }

  #placeFor(owner: unknown): number {
    const first = this.#current?.place ?? 0;
    const last = [this.#current, ...this.#line].findLast((piece) => piece?.owner === owner);
    return last ? Math.max(first, last.place + 1) : first;
  }

  #end(piece: Piece): void {
    if (piece === this.#current) this.#beginNext();
  }

  #beginNext(): void {
    this.#line = this.#line.filter((piece) => isWanted(piece) || piece.refuse());
    this.#current = this.#line.shift();
    this.#current?.begin();
  }
}

const isWanted = ({ since, askers }: Piece) => performance.now() - since < PATIENCE_MS && askers.some(isThere);

/** Tests have no socket. */
const isThere = ({ env }: Context<{ Bindings: Partial<HttpBindings> }>) => !env?.incoming?.socket.destroyed;
