import { flashcardViewTemplate } from '../../../templates/flashcard/flashcardViewTemplate';
import { loadingTemplate } from '../../../templates/shell/loadingTemplate';
import type { KeyMap } from '../../platform/keys';
import { CONST } from '../../utils/constants/Constants';
import { DynValues } from '../../utils/database/DynValues';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { Tutorial } from '../../utils/social/Tutorial';
import { SoundManager } from '../../utils/sound/SoundManager';
import { UserParams } from '../../utils/variables/UserParams';
import { AppView } from '../shell/AppView';
import { countCardsWhenLeaving } from './countCardsWhenLeaving';
import type { StudyMode } from './Face';
import { FlashcardBase } from './FlashcardBase';
import { isGraded } from './faceLayouts';
import { followDetails } from './followDetails';
import { prepareFace } from './prepareFace';
import { confirmFirstAnswer, confirmLeaving, isFirstGoodAnswer } from './questions';
import { GRADES, type Grade, StudySession } from './StudySession';

export type FlashcardOptions = {
  mode: StudyMode;
  /** Steps that the cards do not have, as the route carries them: "none", "3" or "1:3". */
  ignoreSteps?: string;
};

export type FlashcardEvents = {
  /** Every card of the step has been passed. */
  finish: { mode: StudyMode; ignoreStepsList: string };
  /** The learner wants to see more of the card with that id. */
  showDetails: number;
};

const titles = { recordCompare: 'recordCompare', learnTO: 'Learn', writing: 'Learn', evaluation: 'Evaluation', review: 'Review' } as const;

/**
 * The screen of every learning step and of the review, and by itself that of memorizing without pictures. The others build on it by
 * the members marked as hooks, and draw what they add through the parts of the `Face`: `RecordCompareFlashcardView`,
 * `ImageFlashcardView`, `WritingFlashcardView` and `ImageWritingFlashcardView`.
 */
export class FlashcardView extends FlashcardBase<FlashcardOptions, FlashcardEvents> {
  static override readonly panel: string = 'flashcard';
  override readonly showAfterRender = true;

  #session?: StudySession;
  #isOver = false;
  #isClosed = false;

  async prepare(): Promise<void> {
    const { mode, ignoreSteps } = this.options;
    this.#session = await StudySession.open(mode, ignoreSteps);
    if (this.#isClosed) return;
    if (this.#session.currentCard) followDetails(this, this.#session);
    countCardsWhenLeaving();
    this.dealAgain();
    if (this.currentFace?.isHeardFirst && AppView.currentView === this) this.playListeningCard();
  }

  /** Every card has been passed. The learner sees that only by coming back. */
  get isDone(): boolean {
    return !!this.#session?.isDone;
  }

  /** The learner has reviewed so much already that this review asks nothing, and more cards are due. */
  get isLimitReached(): boolean {
    return !!this.#session?.hasMore && DynValues.getNbCardsToReviewSessionLimit() === 0;
  }

  async continueReviewing(): Promise<void> {
    // Takes the button away before a second tap.
    this.draw(loadingTemplate());
    await DynValues.resetReviewLimit();
    await this.prepare();
  }

  /** The session has other cards now, or other texts on them. */
  dealAgain(): void {
    const { currentCard, nextCard } = this.#session!;
    this.deal(...(currentCard && nextCard ? [currentCard, nextCard] : []));
    this.#showTitle();
  }

  refresh(): void {
    if (this.#isClosed) return;
    this.draw(flashcardViewTemplate(this));
    this.bindKeys(this.shortcuts());
  }

  #showTitle(): void {
    const { mode } = this.options;
    const step = CONST.getLearningStepByUrl(mode);
    const left = this.currentCard ? `(${this.#session!.numberLeft}) ` : '';
    this.renderHeader({ title: left + STR[step ? titles[mode] : 'Review'], helpId: step && CONST.HELP_PAGE_LEARNING[step] });
  }

  protected getMode(): StudyMode {
    return this.options.mode;
  }

  protected override shortcuts(): KeyMap {
    if (this.side !== 'back' || !isGraded(this.options.mode)) return super.shortcuts();
    return Object.fromEntries(GRADES.map((grade, key) => [key, () => void this.handleEvaluationAnswer(grade)]));
  }

  handleTrainingAnswer(isPassed: boolean): void {
    if (this.side !== 'back') return;
    this.#session!.train(isPassed);
    void this.#goOn();
  }

  override async handleEvaluationAnswer(answer: Grade): Promise<void> {
    const slot = this.currentSlot;
    if (this.side !== 'back') return;
    if (isFirstGoodAnswer(answer) && !(await confirmFirstAnswer())) return;
    // The question was about that card.
    if (slot !== this.currentSlot) return;
    await this.#goOn(this.#session!.grade(answer));
  }

  /** Sounds start inside the tap. What is seen waits for `stored`: to store takes less time than to draw. */
  async #goOn(stored?: Promise<void>): Promise<void> {
    const { nextCard } = this.#session!;
    Tutorial.trigger('nextCard');
    this.side = undefined;
    if (nextCard) void this.showNextCard(nextCard, stored);
    else this.#cheerInsideTap();
    await stored;
    if (nextCard) this.#showTitle();
    else this.finish();
  }

  /** Browsers on Android play nothing without a tap, so the end of the session cannot do it. */
  #cheerInsideTap(): void {
    const isCheered = isGraded(this.options.mode) && Device.isAndroidChrome() && UserParams.areSoundEffectsEnabled();
    if (isCheered) SoundManager.playUISound('bonusunlocked.mp3');
  }

  override showDetails(): void {
    this.trigger('showDetails', this.currentCard!.id);
  }

  /** The last card may stay on show while the router syncs, but it takes no more answers. */
  finish(): void {
    if (this.#isOver) return;
    this.#isOver = true;
    this.side = undefined;
    this.refresh();
    void this.#session!.finish();
    const { mode, ignoreSteps = 'none' } = this.options;
    this.trigger('finish', { mode, ignoreStepsList: ignoreSteps });
  }

  override partialRefresh(): void {
    if (!this.#session) return;
    this.#isOver = false;
    countCardsWhenLeaving();
    this.#session.share();
    // The learner may have come back to a step that is over.
    if (!this.#session.currentCard) {
      this.dealAgain();
      return;
    }
    this.refresh();
    void this.#takeOverChanges(this.#session);
  }

  /** Nothing moves, unless the cards to come or their texts are others now. */
  async #takeOverChanges(session: StudySession): Promise<void> {
    const content = () =>
      [session.currentCard, session.nextCard].map((card) => card && [card.id, JSON.stringify(prepareFace(card, session.mode))]).join();
    const before = content();
    await session.reload();
    if (session.isDone && AppView.currentView === this) this.finish();
    else if (content() !== before) this.dealAgain();
    else this.#showTitle();
  }

  override async beforeQuit(nextRoute: string): Promise<boolean> {
    if (this.options.mode === CONST.MODE_REVIEW || !this.#session?.currentCard) return true;
    return confirmLeaving(nextRoute);
  }

  override deactivate(): void {
    SoundManager.stopCurrentSound();
    void this.#session?.save();
  }

  override onClose(): void {
    this.#isClosed = true;
  }
}
