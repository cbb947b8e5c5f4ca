import { html } from 'lit-html';
import { repeat } from 'lit-html/directives/repeat.js';
import { CONST } from '../../app/utils/constants/Constants';
import { STR } from '../../app/utils/localization/STR';
import type { FlashcardView } from '../../app/views/flashcard/FlashcardView';
import { isGraded } from '../../app/views/flashcard/faceLayouts';
import { messageTemplate } from '../shell/messageTemplate';
import { flashcardActionsTemplate } from './flashcardActionsTemplate';
import { flashcardCardViewTemplate } from './flashcardCardViewTemplate';
import { keepFocus } from './keepFocus';

const nothingDue = () =>
  messageTemplate(html`<p>${STR.noMoreCardsToReview}</p>`, {
    mood: 'glad',
    answer: html`<a class="btn btn-main" href="#learn/stack" data-reverse="false">${STR.Learn}</a>`,
  });

const nextStep = (view: FlashcardView) =>
  html`<button class="btn btn-main go-to-next-step" @click=${() => view.finish()}>${STR.Next}</button>`;

const emptyStep = (view: FlashcardView) => messageTemplate(html`<p>${STR.emptyStepMsg}</p>`, { answer: nextStep(view) });

/** A session that has had its end does not end again: it would give a second bonus. */
const done = (view: FlashcardView) =>
  messageTemplate(html`<p>${STR.finished}</p>`, {
    mood: 'glad',
    answer: isGraded(view.options.mode)
      ? html`<a class="btn btn-main" href="#index" data-reverse="true">${STR.menuHome}</a>`
      : nextStep(view),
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
  if (view.isDone) return done(view);
  return view.options.mode === CONST.MODE_REVIEW ? nothingDue() : emptyStep(view);
}
