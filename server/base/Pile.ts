import type { HttpBindings } from '@hono/node-server';
import { later } from './Room';

const MOST_BYTES = 150_000_000;
/** Who holds more than this has to give way before all others. A class of 200 that shares an account holds less. */
const FAIR_BYTES = MOST_BYTES / 3;
/** What a piece takes besides its bytes. */
const BESIDE_PIECE_BYTES = 200;

const sizeOf = (piece: Uint8Array) => piece.length + BESIDE_PIECE_BYTES;

/** Those that hold something. */
const piles = new Set<Pile>();

/**
 * What one request makes the process hold: its body until that is worked on, then a long answer until the client has read it. When
 * all piles together get too large, the largest one is thrown away, and its client has to come again.
 */
export class Pile {
  #pieces: Uint8Array[] = [];
  #bytes = 0;
  isGone = false;

  /** Tests have no socket, and so no `outgoing`. */
  constructor(
    readonly owner: unknown,
    outgoing?: HttpBindings['outgoing'],
  ) {
    outgoing?.on('close', () => this.#throwAway());
    if (outgoing?.destroyed) this.#throwAway();
  }

  /** Throws a 503 when the pile is gone, like all that follows. */
  add(piece: Uint8Array): void {
    this.#demand();
    piles.add(this);
    this.#pieces.push(piece);
    this.#bytes += sizeOf(piece);
    const bytes = [...piles].reduce((sum, pile) => sum + pile.#bytes, 0);
    if (bytes > MOST_BYTES) Pile.#findSurplus().#throwAway();
  }

  /** Whoever spreads much over many piles must not have others lose theirs. */
  static #findSurplus(): Pile {
    const held = new Map<unknown, number>();
    for (const pile of piles) held.set(pile.owner, (held.get(pile.owner) ?? 0) + pile.#bytes);
    const most = Math.max(...held.values());
    const choice = [...piles].filter(({ owner }) => most <= FAIR_BYTES || held.get(owner) === most);
    return choice.reduce((one, other) => (other.#bytes > one.#bytes ? other : one));
  }

  /** The length of all pieces together. */
  get length(): number {
    return this.#pieces.reduce((sum, { length }) => sum + length, 0);
  }

  /** Takes the pieces off one by one, as the client has read them. */
  stream(): ReadableStream<Uint8Array> {
    const pull = (stream: ReadableStreamDefaultController<Uint8Array>) => {
      this.#demand();
      const piece = this.#pieces.shift()!;
      this.#bytes -= sizeOf(piece);
      stream.enqueue(piece);
      if (this.#pieces.length) return;
      piles.delete(this);
      stream.close();
    };
    return new ReadableStream({ pull }, { highWaterMark: 0 });
  }

  /** Takes all pieces off, as one. */
  takeAll(): Buffer<ArrayBuffer> {
    this.#demand();
    piles.delete(this);
    this.#bytes = 0;
    return Buffer.concat(this.#pieces.splice(0));
  }

  #demand(): void {
    if (this.isGone) throw later();
  }

  #throwAway(): void {
    this.isGone = true;
    piles.delete(this);
    this.#pieces = [];
    this.#bytes = 0;
  }
}
