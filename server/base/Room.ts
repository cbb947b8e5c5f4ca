import { HTTPException } from 'hono/http-exception';

/** An app gives its request up after 31 seconds, and needs some of them for the rest. */
export const PATIENCE_MS = 15_000;
const LONGEST_LINE = 200;

type Waiting = { size: number; admit(): void; giveUp(): void };

export const later = () => new HTTPException(503, { message: 'The server is busy. Try again later.' });

/** Has room for so much at a time. Whoever finds too little waits for a while, and the smallest goes first. In a long line the largest gives up. */
export class Room {
  readonly #line = new Set<Waiting>();
  #free: number;

  constructor(readonly size: number) {
    this.#free = size;
  }

  /**
   * Rejects with 503 when there is no room in time. Who needs more than there is gets the whole room. The place stays taken for as
   * long again as the work has lasted, and the process can serve others.
   */
  async use<T>(size: number, work: () => Promise<T>): Promise<T> {
    const taken = Math.min(size, this.size);
    await this.#wait(taken);
    const start = performance.now();
    const leave = () => {
      this.#free += taken;
      this.#admit();
    };
    return work().finally(() => setTimeout(leave, performance.now() - start));
  }

  #wait(size: number): Promise<void> {
    return new Promise((resolve, reject) => {
      const giveUp = () => {
        clearTimeout(timer);
        this.#line.delete(waiting);
        reject(later());
      };
      const timer = setTimeout(giveUp, PATIENCE_MS);
      const waiting = { size, giveUp, admit: () => resolve(clearTimeout(timer)) };
      this.#line.add(waiting);
      this.#admit();
      if (this.#line.size > LONGEST_LINE) [...this.#line].reduce((one, other) => (other.size > one.size ? other : one)).giveUp();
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
