import type { Diff } from 'diff-match-patch-es';
import type { KeyMap } from '../../../platform/keys';
import { random } from '../../../platform/random';
import { Localization } from '../../../utils/localization/Localization';
import { getLetterDiff, getWordDiff } from './difference';
import { getPartsToGuess, type Part } from './getPartsToGuess';
import { getStrippedAnswer, type WrittenCard } from './getStrippedAnswer';

/** Up to so many letters to guess, the learner writes letter by letter. */
const MAXIMUM_GUESS_LENGTH = 15;
/** With fewer words than this there is nothing to put in order: the learner writes letter by letter, however long they are. */
const MINIMUM_GUESS_LENGTH = 3;

const LINE_LENGTH = 14;

const PLACEHOLDER = { letter: '_', word: '___' };

/** The marks that close the unwritten part of a sentence. */
const MARKS_AFTER_BLANKS = /(?<= )[\s?,.!¡]+$/;

/** An object each, since two keys may say the same. */
export type Key = { readonly label: string };

const isShowLetterView = (parts: Part[]): boolean =>
  parts.length < MINIMUM_GUESS_LENGTH || parts.reduce((sum, { text }) => sum + text.length, 0) <= MAXIMUM_GUESS_LENGTH;

const toLetters = ({ text, start }: Part): Part[] => text.split('').map((letter, index) => ({ text: letter, start: start + index }));

/** Never the answer itself, unless it reads the same backwards. */
function shuffleAnswers(items: string[]): string[] {
  const shuffled = random.shuffled(items);
  return shuffled.every((item, index) => item === items[index]) ? items.toReversed() : shuffled;
}

/** A card's answer, to be built from shuffled letters or words. */
export class WritingExercise {
  readonly strippedAnswer: string;
  readonly variant: 'letter' | 'word';
  readonly keys: readonly Key[];
  /** From right to left. The blanks are filled in reading order all the same. */
  readonly isReverseWriting = Localization.LOCALIZED.LANGUAGE_ORIGINAL === 'ar';
  readonly #blanks: Part[];
  /** What was put into the blanks, from the first one on. */
  readonly #chosen: Key[] = [];
  #hintUsed = false;
  /** The learner sees the keys. */
  isOpen = true;
  /** The answer was handed in: nothing changes any more. */
  isChecked = false;

  constructor(
    card: WrittenCard,
    /** The learner has changed what is written. */
    private readonly onEdit?: () => void,
  ) {
    this.strippedAnswer = getStrippedAnswer(card);
    const parts = getPartsToGuess(this.strippedAnswer);
    this.variant = isShowLetterView(parts) ? 'letter' : 'word';
    this.#blanks = this.variant === 'letter' ? parts.flatMap(toLetters) : parts;
    this.keys = shuffleAnswers(this.#blanks.map(({ text }) => text)).map((label) => ({ label }));
  }

  get writtenResult(): string {
    return this.#write(PLACEHOLDER[this.variant]);
  }

  /** More than a line on a phone: question, answer and keys then need smaller type to be seen together. */
  get isLong(): boolean {
    return this.strippedAnswer.length > LINE_LENGTH;
  }

  get isComplete(): boolean {
    return this.#chosen.length === this.#blanks.length;
  }

  isUsed(key: Key): boolean {
    return this.#chosen.includes(key);
  }

  /** Puts a key into the next blank. */
  choose(key: Key): void {
    if (this.isChecked || this.isUsed(key)) return;
    this.#chosen.push(key);
    this.onEdit?.();
  }

  undoLastEdit(): void {
    if (this.isChecked || !this.#chosen.pop()) return;
    this.onEdit?.();
  }

  /** One hint a card, and never the last blank. */
  get isHintEnabled(): boolean {
    return !this.#hintUsed && this.#blanks.length - this.#chosen.length > 1;
  }

  /** The key that belongs into the next blank. None when an earlier blank has taken it. */
  get hint(): Key | undefined {
    return this.#findFreeKey(this.#blanks[this.#chosen.length]?.text);
  }

  showHint(): void {
    if (!this.isHintEnabled || !this.hint) return;
    this.#hintUsed = true;
    this.choose(this.hint);
  }

  /** Letters can be typed as well. Capitals and accents must match. */
  shortcuts(): KeyMap {
    if (this.isChecked || !this.isOpen) return {};
    const undo = () => this.undoLastEdit();
    const letters = this.variant === 'letter' ? this.keys.map(({ label }) => [label, () => this.#chooseLetterByKey(label)]) : [];
    // Whoever types the blank between two words does not mean to turn the card.
    return { ' ': () => {}, Backspace: undo, Delete: undo, ...Object.fromEntries(letters) };
  }

  /** What was written so far, without the blanks that are left. */
  get givenAnswer(): string {
    // The marks that are there from the start are not the learner's mistake.
    if (!this.#chosen.length && !this.isComplete) return '';
    const given = this.#write('');
    if (this.variant === 'letter') return given;
    return this.isComplete ? given.trim() : given.trim().replace(MARKS_AFTER_BLANKS, '');
  }

  /** Accents, capitals and punctuation count. */
  get isCorrect(): boolean {
    return this.givenAnswer === this.strippedAnswer && this.strippedAnswer !== '';
  }

  get difference(): Diff[] {
    const getDiff = this.variant === 'word' ? getWordDiff : getLetterDiff;
    return getDiff(this.givenAnswer, this.strippedAnswer);
  }

  /** Hands the answer in, as far as it was written. Answers whether it is right. */
  check(): boolean {
    this.isChecked = true;
    return this.isCorrect;
  }

  #chooseLetterByKey(character: string): void {
    const key = this.#findFreeKey(character);
    if (key) this.choose(key);
  }

  #findFreeKey(label?: string): Key | undefined {
    return this.keys.find((key) => key.label === label && !this.isUsed(key));
  }

  #write(placeholder: string): string {
    let text = '';
    let end = 0;
    for (const [index, blank] of this.#blanks.entries()) {
      text += this.strippedAnswer.slice(end, blank.start) + (this.#chosen[index]?.label ?? placeholder);
      end = blank.start + blank.text.length;
    }
    return text + this.strippedAnswer.slice(end);
  }
}
