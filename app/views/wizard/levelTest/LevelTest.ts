import type { Card } from '../../../models/Card';
import { random } from '../../../platform/random';
import { Logger } from '../../../utils/base/Logger';
import { CardType } from '../../../utils/database/CardType';
import { LevelSearch } from '../../../utils/learning/LevelSearch';

export const CARDS_PER_LEVEL = 3;
/** A single answer says too little about a level. */
const FEWEST_CARDS = 2;
/** An empty bar would look as if nothing had begun. */
const FIRST_PERCENT = 5;

/** The rules of the level test: which card is asked, in which way, and what the answers come to. It stores nothing. */
export class LevelTest {
  /** Undefined once the level is found, and from the start when the course has too few test cards to find one. */
  currentCard?: Card;

  readonly #cardsByLevel = new Map<number, Card[]>();
  readonly #written: Set<Card>;
  readonly #search: LevelSearch;
  /** What the level that is being asked has left. */
  #waiting: Card[] = [];

  constructor(cards: Card[]) {
    const levels = [...new Set(cards.flatMap(({ attributes }) => attributes.level ?? []))].map(Number).sort((a, b) => a - b);
    for (const level of levels) this.#layOut(level, cards);
    const inOrder = [...this.#cardsByLevel.values()].flat();
    this.#written = new Set(inOrder.filter(({ attributes }, place) => place % 2 === 0 && CardType.isWritingModeEnabledForCard(attributes)));
    this.#search = new LevelSearch(levels[0] ?? 0, levels.at(-1) ?? 0, CARDS_PER_LEVEL);
    this.#startLevel();
  }

  /** The level that is being asked, and in the end the one that was found. */
  get level(): number {
    return this.#search.getCurrentLevel();
  }

  get percent(): number {
    return this.#search.getProgress() || FIRST_PERCENT;
  }

  isWritten = (card: Card): boolean => this.#written.has(card);

  answer(isRight: boolean): void {
    if (isRight) this.#search.markAsCorrect();
    else this.#search.markAsInCorrect();
    this.currentCard = this.#waiting.shift();
    if (this.currentCard && !this.#search.canAdvance()) return;
    this.#search.advance();
    this.#startLevel();
  }

  #layOut(level: number, cards: Card[]): void {
    const own = cards.filter(({ attributes }) => `${attributes.level}` === `${level}`);
    if (own.length < CARDS_PER_LEVEL) Logger.warn(`Not enough cards for level test on level: ${level}`);
    this.#cardsByLevel.set(level, random.shuffled(own));
  }

  #startLevel(): void {
    const cards = () => this.#cardsByLevel.get(this.level) ?? [];
    while (!this.#search.isFound() && cards().length < FEWEST_CARDS) this.#search.advanceForEmptyLevel();
    [this.currentCard, ...this.#waiting] = this.#search.isFound() ? [] : cards();
  }
}
