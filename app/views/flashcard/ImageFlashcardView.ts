import { FlashcardView } from './FlashcardView';
import { ImageFlashcardMixin } from './ImageFlashcardMixin';

/** Memorizing with pictures. */
export class ImageFlashcardView extends ImageFlashcardMixin(FlashcardView) {}
