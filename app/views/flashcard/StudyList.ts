/** The cards of a step or a review, and the order in which they are asked until each has been passed. */
export class StudyList<Card> {
  /** Answered wrongly, and not yet asked again. */
  #failed: Card[] = [];
  #asked: Card[];

  constructor(cards: readonly Card[]) {
    this.#asked = [...cards];
  }

  /** Undefined when there is none left. */
  get currentCard(): Card | undefined {
    return this.#asked[0];
  }

  /** Comes after the current one, whatever the answer. The last card may be its own successor. */
  get nextCard(): Card | undefined {
    return this.#asked[1] ?? this.#asked[0];
  }

  /** All that have yet to be passed. */
  get cards(): Card[] {
    return [...this.#asked, ...this.#failed];
  }

  answer(isPassed: boolean): void {
    const card = this.#asked.shift();
    if (card && !isPassed) this.#failed.push(card);
    this.#joinFailed();
  }

  remove(card: Card): void {
    this.#asked = this.#asked.filter((one) => one !== card);
    this.#failed = this.#failed.filter((one) => one !== card);
    this.#joinFailed();
  }

  /** They come back while the last card of the round is still to be asked, the newest first, so that its successor is known. */
  #joinFailed(): void {
    if (this.#asked.length > 1) return;
    this.#asked.push(...this.#failed.reverse());
    this.#failed = [];
  }
}
