import { HTTPException } from 'hono/http-exception';

/** An app gives its request up after 31 seconds, and needs some of them for the rest. */
export const PATIENCE_MS = 15_000;
const LONGEST_LINE = 200;

type Waiting = { size: number; admit(): void };

export const later = () => new HTTPException(503, { message: 'The server is busy. Try again later.' });

/** Has room for so much at a time. Whoever finds too little waits for a while, and the smallest goes first. */
export class Room {
  readonly #line = new Set<Waiting>();
  #free: number;

  /** What is below `least` always finds room. */
  constructor(
    readonly size: number,
    readonly least = 0,
  ) {
    this.#free = size;
  }

  get isEmpty(): boolean {
    return this.#free === this.size && !this.#line.size;
  }

  /** Answers the way out. Rejects with 503 when there is no room in time. Who needs more than there is gets the whole room. */
  async enter(size: number): Promise<() => void> {
    const taken = size < this.least ? 0 : Math.min(size, this.size);
    if (taken) await this.#wait(taken);
    return () => {
      this.#free += taken;
      this.#admit();
    };
  }

  /** With `isFair`, the place stays taken for as long again, in which the process can serve others. */
  async use<T>(size: number, work: () => Promise<T>, { isFair = false } = {}): Promise<T> {
    const leave = await this.enter(size);
    const start = performance.now();
    return work().finally(() => (isFair ? setTimeout(leave, performance.now() - start) : leave()));
  }

  #wait(size: number): Promise<void> {
    return new Promise((resolve, reject) => {
      if (this.#line.size >= LONGEST_LINE) throw later();
      const giveUp = () => {
        this.#line.delete(waiting);
        reject(later());
      };
      const timer = setTimeout(giveUp, PATIENCE_MS);
      const waiting = { size, admit: () => resolve(clearTimeout(timer)) };
      this.#line.add(waiting);
      this.#admit();
    });
  }

  #admit(): void {
    while (this.#line.size) {
      const next = [...this.#line].reduce((one, other) => (other.size < one.size ? other : one));
      if (next.size > this.#free) return;
      this.#line.delete(next);
      this.#free -= next.size;
      next.admit();
    }
  }
}
