import { html } from 'lit-html';
import { repeat } from 'lit-html/directives/repeat.js';
import type { CardScreen } from '../../app/views/flashcard/FlashcardBase';
import { keepFocus } from '../commons/keepFocus';
import { flashcardActionsTemplate } from './flashcardActionsTemplate';
import { flashcardCardViewTemplate } from './flashcardCardViewTemplate';

/** The card, and what the learner can do with it. */
export const cardsTemplate = (view: CardScreen) => html`
  <div class="flashcard-screen" @mousedown=${keepFocus}>
    <div class="flashcard-container">
      ${repeat(
        view.slots,
        (slot) => slot,
        (slot) => flashcardCardViewTemplate(view, slot),
      )}
    </div>
    ${flashcardActionsTemplate(view)}
  </div>`;
