import { Logger } from '../base/Logger';

/** Finds the learner's level with few questions: each level answered halves the range of those still possible. */
export class LevelSearch {
  #errorCount = 0;
  #answerCount = 0;
  readonly #initialCardCount: number;
  #remainingCardCount: number;

  constructor(
    private minIndex: number,
    private maxIndex: number,
    private readonly cardsPerLevel: number,
  ) {
    this.#initialCardCount = this.#expectedCardCount();
    this.#remainingCardCount = this.#initialCardCount;
  }

  getCurrentLevel = (): number => Math.trunc((this.minIndex + this.maxIndex) / 2);
  isFound = (): boolean => this.maxIndex <= this.minIndex;
  canAdvance = (): boolean => this.#answerCount >= this.cardsPerLevel;

  /** Percent. */
  getProgress = (): number => (this.isFound() ? 100 : 100 - (100 * this.#remainingCardCount) / this.#initialCardCount);

  markAsCorrect(): void {
    this.#remainingCardCount--;
    this.#answerCount++;
  }

  markAsInCorrect(): void {
    this.#errorCount++;
    this.markAsCorrect();
  }

  /** One wrong answer, and the level is too high. */
  advance(): void {
    const level = this.getCurrentLevel();
    if (this.#errorCount > 0) this.maxIndex = level - 1;
    else this.minIndex = level + 1;
    this.#startLevel();
  }

  /** The current level has too few test cards. */
  advanceForEmptyLevel(): void {
    this.minIndex = Math.min(this.maxIndex, this.minIndex + 1);
    this.#startLevel();
  }

  #startLevel(): void {
    this.#errorCount = 0;
    this.#answerCount = 0;
    this.#remainingCardCount = this.#expectedCardCount();
    Logger.debugOnTopic('level-search', `levels ${this.minIndex} to ${this.maxIndex}, now ${this.getCurrentLevel()}`);
  }

  #expectedCardCount = (): number => Math.sqrt(this.maxIndex - this.minIndex + 1) * this.cardsPerLevel;
}
