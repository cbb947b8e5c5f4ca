import { FlashcardView } from './FlashcardView';
import { WritingFlashcardMixin } from './writing/WritingFlashcardMixin';

/** The step in which each card is written, from its letters or its words. */
export class WritingFlashcardView extends WritingFlashcardMixin(FlashcardView) {}
