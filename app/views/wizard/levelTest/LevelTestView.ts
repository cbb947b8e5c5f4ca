import { levelTestTemplate } from '../../../../templates/wizard/levelTestTemplate';
import type { Card } from '../../../models/Card';
import { CONST } from '../../../utils/constants/Constants';
import { DBDAO } from '../../../utils/database/DBDAO';
import { Tutorial } from '../../../utils/social/Tutorial';
import { SoundManager } from '../../../utils/sound/SoundManager';
import type { Face, StudyMode } from '../../flashcard/Face';
import { FlashcardBase } from '../../flashcard/FlashcardBase';
import { ImageFlashcardMixin } from '../../flashcard/ImageFlashcardMixin';
import { WritingFlashcardMixin } from '../../flashcard/writing/WritingFlashcardMixin';
import { offerGuidance } from './guidance';
import type { LevelTest } from './LevelTest';

type Options = { test: LevelTest; onBack: () => void; onFound: () => void };

class TestCards extends FlashcardBase<Options, object> {
  prepare(): void {
    this.deal(this.options.test.currentCard!);
  }

  refresh(): void {
    this.draw(levelTestTemplate(this));
    this.bindKeys(this.shortcuts());
  }

  protected getMode(card: Card): StudyMode {
    return this.options.test.isWritten(card) ? CONST.MODE_WRITE : CONST.MODE_LEARNTO;
  }

  override onAnimationEnd(): void {
    super.onAnimationEnd();
    offerGuidance(this);
  }

  override async handleReturnCard(): Promise<void> {
    Tutorial.cleanCurrentTooltip();
    await super.handleReturnCard();
    offerGuidance(this);
  }

  /** The learner's button decides, whatever was written. Which card comes next is known only then. */
  async handleTrainingAnswer(isRight: boolean): Promise<void> {
    if (this.side !== 'back') return;
    const { test, onFound } = this.options;
    Tutorial.cleanCurrentTooltip();
    test.answer(isRight);
    if (test.currentCard) {
      this.layOutNext(test.currentCard);
      await this.showNextCard();
      return offerGuidance(this);
    }
    this.side = undefined;
    this.refresh();
    onFound();
  }

  override onClose(): void {
    this.side = undefined;
    SoundManager.stopCurrentSound();
  }
}

export type LevelTestScreen = TestCards;

/** The cards of the level test, in the panel of the wizard's page. Every second one is written; the others have their picture. */
export class LevelTestView extends WritingFlashcardMixin(ImageFlashcardMixin(TestCards)) {
  protected override isWritten(card: Card): boolean {
    return this.options.test.isWritten(card);
  }

  protected override prepareCard(card: Card): Face {
    const face = super.prepareCard(card);
    return face.writing || !DBDAO.isImagesEnabled() ? { ...face, image: undefined } : face;
  }
}
