import type { Card } from '../../models/Card';
import { atRest } from '../../platform/atRest';
import { clock } from '../../platform/clock';
import type { KeyMap } from '../../platform/keys';
import type { CategoryRecord } from '../../utils/database/cardClass';
import { Tutorial } from '../../utils/social/Tutorial';
import { SoundManager } from '../../utils/sound/SoundManager';
import { UserParams } from '../../utils/variables/UserParams';
import { View } from '../shell/View';
import type { Face, StudyMode } from './Face';
import { prepareFace } from './prepareFace';
import type { Grade } from './StudySession';
import { offerTipOnExample, offerTipsOnBack } from './tips';

export type CardSlot = {
  card: Card;
  face: Face;
  category?: CategoryRecord | null;
  /** The learner was quicker than the card before it: it turns as soon as that has left. */
  isToTurn?: boolean;
  isFlipped?: boolean;
  isLeaving?: boolean;
};

/** What the faces need of a screen with cards. */
export type CardHost = Pick<FlashcardBase<object, object>, 'currentSlot' | 'handleReturnCard' | 'play' | 'playExample' | 'showDetails'>;

/** What the cards and their buttons need of it. */
export type CardScreen = CardHost &
  Pick<
    FlashcardBase<object, object>,
    'slots' | 'side' | 'isCorrect' | 'currentFace' | 'isSecondTap' | 'handleTrainingAnswer' | 'handleEvaluationAnswer'
  >;

/** What a mixin builds on. */
// biome-ignore lint/suspicious/noExplicitAny: the compiler asks this of a mixin's base
export type CardScreenClass = abstract new (...args: any[]) => FlashcardBase<object, any>;

const TURN_MS = 350;
/** The card that leaves is out of sight by then, though not yet at the end of its way. */
const LEAVE_MS = 350;
const DOUBLE_TAP_MS = 300;

/** A screen that shows one card after the other, turns them and lets them go. What is asked and what becomes of the answers is up to the screen. */
export abstract class FlashcardBase<Options extends object, Events extends object> extends View<Options, Events> {
  /** The card on show and, drawn in advance, the one that comes next. While a card leaves, it is the first of them. */
  slots: CardSlot[] = [];
  /** What the learner can do now: turn the card, or answer. Nothing while it moves, so that two quick taps do not count twice. */
  side?: 'front' | 'back';
  /** Whether what the learner wrote is right. It marks the answers that fit; undefined when nothing was checked. */
  isCorrect?: boolean;
  #movedMs = 0;

  get currentSlot(): CardSlot | undefined {
    return this.slots.find(({ isLeaving }) => !isLeaving);
  }
  /** The card on show. */
  get currentCard(): Card | undefined {
    return this.currentSlot?.card;
  }
  get currentFace(): Face | undefined {
    return this.currentSlot?.face;
  }

  /** Draws the screen from its state. Call it after each change. */
  abstract refresh(): void;

  /** The step in whose way that card is asked. */
  protected abstract getMode(card: Card): StudyMode;

  /** The learner says whether the answer was right. */
  abstract handleTrainingAnswer(isPassed: boolean): void;
  /** On a screen that grades: how well the learner knew it. */
  handleEvaluationAnswer?(answer: Grade): Promise<void>;

  /** Hook: the face of a card that will be asked next. `{ ...super.prepareCard(card), extraFrontContent: () => … }` */
  protected prepareCard(card: Card): Face {
    return prepareFace(card, this.getMode(card));
  }

  /** Hook: still inside the tap that turns the card, before its sound and its move. A recording stops here, a writing check sets `isCorrect`. */
  protected beforeTurn(): void {}

  /** Hook: what is heard when a card comes whose sound belongs to the question. Inside the tap, as browsers ask for that. */
  playListeningCard(): void {
    this.play();
  }

  /** Hook: the keys of the present state, asked with every draw. `{ ...super.shortcuts(), Backspace: () => … }` */
  protected shortcuts(): KeyMap {
    const turn = () => void this.handleReturnCard();
    if (this.side === 'back') return { 0: () => this.handleTrainingAnswer(false), 3: () => this.handleTrainingAnswer(true) };
    return this.side === 'front' ? { Enter: turn, ' ': turn } : {};
  }

  play(): void {
    SoundManager.play(this.currentCard);
  }

  /** Examples have no recordings. */
  playExample(line: Element): void {
    SoundManager.playWithSoundSynthesis(this.currentCard!.attributes.moreTxt);
    offerTipOnExample(line);
  }

  /** The screen has a way to the details of the card on show. */
  showDetails?(): void;

  /** Where cards change without a move, an answer lies under the second half of a double tap at once. */
  isSecondTap(tap: MouseEvent): boolean {
    return tap.detail > 1 && clock.now() - this.#movedMs < DOUBLE_TAP_MS;
  }

  override onAnimationEnd(): void {
    if (document.activeElement === this.el) this.#focusSide();
  }

  /** Lays out cards with the front up, the one to be asked and the one that comes next. */
  protected deal(...cards: Card[]): void {
    this.slots = cards.map((card) => this.#layOut(card));
    this.side = cards.length ? 'front' : undefined;
    this.refresh();
  }

  /** For a screen that learns only from the answer which card comes next. */
  protected layOutNext(card: Card): void {
    this.slots = [this.currentSlot!, this.#layOut(card)];
  }

  #layOut(card: Card): CardSlot {
    const slot: CardSlot = { card, face: this.prepareCard(card) };
    void SoundManager.checkIfFileExists(card);
    void card.fetchCategory().then((category) => {
      slot.category = category;
      this.refresh();
    });
    return slot;
  }

  /** Turns the card, on a tap or as soon as the last letter is written. */
  async handleReturnCard(): Promise<void> {
    const slot = this.currentSlot!;
    slot.isToTurn = true;
    if (this.side !== 'front') return;
    this.beforeTurn();
    this.play();
    slot.isFlipped = true;
    await this.#move(TURN_MS);
    if (slot !== this.currentSlot) return;
    this.#offer('back');
    Tutorial.trigger('turnCard');
    const back = this.el.querySelector('.is-current .back');
    if (back) offerTipsOnBack(back, slot.card.attributes, slot.face.mode);
  }

  /**
   * The next card is there already: the one on show only has to leave. `following` comes after it, if that is known.
   * Its sound starts at once, inside the tap; the move waits for `stored`.
   */
  protected async showNextCard(following?: Card, stored?: Promise<void>): Promise<void> {
    const leaving = this.currentSlot!;
    leaving.isLeaving = true;
    this.side = undefined;
    this.isCorrect = undefined;
    if (this.currentFace!.isHeardFirst) this.playListeningCard();
    if (stored) await stored;
    // It would drown a word that comes with its card.
    if (!this.currentFace?.isHeardFirst && UserParams.areSoundEffectsEnabled()) SoundManager.playUISound('pageflipping.mp3');
    await this.#move(LEAVE_MS);
    if (leaving !== this.slots[0]) return;
    this.slots = [this.currentSlot!, ...(following ? [this.#layOut(following)] : [])];
    this.#offer('front');
    if (this.currentSlot!.isToTurn) await this.handleReturnCard();
  }

  #move(limitMs: number): Promise<unknown> {
    this.side = undefined;
    this.#movedMs = clock.now();
    this.refresh();
    return atRest(this.el.querySelector('.flashcard-card') ?? this.el, limitMs);
  }

  #offer(side: 'front' | 'back'): void {
    this.side = side;
    this.refresh();
    this.#focusSide();
  }

  /** So that a screen reader reads the side, and keys scroll a long one. */
  #focusSide(): void {
    if (this.side) this.el.querySelector<HTMLElement>(`.is-current .${this.side} .flashcard-content`)?.focus({ preventScroll: true });
  }
}
