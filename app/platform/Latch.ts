/**
 * Something that happens once and then holds, until it is closed again: the database is open, the strings are there.
 * Whoever asks late gets the answer too.
 */
export class Latch {
  isOpen = false;
  #open!: () => void;
  #opened = new Promise<void>((resolve) => (this.#open = resolve));

  when = (): Promise<void> => this.#opened;

  open(): void {
    this.isOpen = true;
    this.#open();
  }

  close(): void {
    if (!this.isOpen) return;
    this.isOpen = false;
    this.#opened = new Promise((resolve) => (this.#open = resolve));
  }
}
