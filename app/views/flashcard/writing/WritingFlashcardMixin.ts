import { writingBackTemplate } from '../../../../templates/flashcard/writingBackTemplate';
import { writingFrontTemplate } from '../../../../templates/flashcard/writingFrontTemplate';
import { writingHintTemplate } from '../../../../templates/flashcard/writingHintTemplate';
import type { Card } from '../../../models/Card';
import type { KeyMap } from '../../../platform/keys';
import type { Face } from '../Face';
import type { CardScreenClass } from '../FlashcardBase';
import { WritingExercise } from './WritingExercise';

/** For a screen on which answers can be written. Turning the card then checks the answer. */
export function WritingFlashcardMixin<Screen extends CardScreenClass>(Base: Screen) {
  abstract class WithWriting extends Base {
    /** Hook: whether that card can be written. */
    protected isWritten(_card: Card): boolean {
      return true;
    }

    protected override prepareCard(card: Card): Face {
      if (!this.isWritten(card)) return super.prepareCard(card);
      const writing = new WritingExercise(card.attributes, () => this.#onEdit(writing));
      return {
        ...super.prepareCard(card),
        writing,
        extraFrontContent: () => (writing.isOpen ? writingFrontTemplate(writing) : undefined),
        extraFrontOptions: () => (writing.isOpen ? writingHintTemplate(writing) : undefined),
        extraBackContent: () => (writing.isChecked ? writingBackTemplate(writing) : undefined),
      };
    }

    protected override beforeTurn(): void {
      super.beforeTurn();
      const writing = this.currentFace?.writing;
      if (writing?.isOpen) this.isCorrect = writing.check();
    }

    protected override shortcuts(): KeyMap {
      return { ...super.shortcuts(), ...this.currentFace?.writing?.shortcuts() };
    }

    /** The card turns as soon as the last blank is filled. */
    #onEdit(writing: WritingExercise): void {
      this.refresh();
      this.el.querySelector('.is-current .next-blank')?.scrollIntoView({ block: 'nearest' });
      if (writing.isComplete) void this.handleReturnCard();
    }
  }
  return WithWriting;
}
