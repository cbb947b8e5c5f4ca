import { html } from 'lit-html';
import { repeat } from 'lit-html/directives/repeat.js';
import { CONST } from '../../app/utils/Constants';
import { STR } from '../../app/utils/STR';
import type { FlashcardView } from '../../app/views/flashcard/FlashcardView';
import { messageTemplate } from '../shell/messageTemplate';
import { flashcardActionsTemplate } from './flashcardActionsTemplate';
import { flashcardCardViewTemplate } from './flashcardCardViewTemplate';
import { keepFocus } from './keepFocus';

const nothingDue = () =>
  messageTemplate(html`<p>${STR.noMoreCardsToReview}</p>`, {
    mood: 'glad',
    answer: html`<a class="btn btn-main" href="#learn/stack" data-reverse="false">${STR.Learn}</a>`,
  });

const emptyStep = (view: FlashcardView) =>
  messageTemplate(html`<p>${STR.emptyStepMsg}</p>`, {
    answer: html`<button class="btn btn-main go-to-next-step" @click=${() => view.finish()}>${STR.Next}</button>`,
  });

const cards = (view: FlashcardView) => html`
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

/** The study screen: the card, and what the learner can do with it. */
export function flashcardViewTemplate(view: FlashcardView) {
  if (view.slots.length) return cards(view);
  return view.options.mode === CONST.MODE_REVIEW ? nothingDue() : emptyStep(view);
}
