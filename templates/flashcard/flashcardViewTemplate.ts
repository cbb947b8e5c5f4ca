import { html } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import { STR } from '../../app/utils/localization/STR';
import type { FlashcardView } from '../../app/views/flashcard/FlashcardView';
import { isGraded } from '../../app/views/flashcard/faceLayouts';
import { messageTemplate } from '../shell/messageTemplate';
import { cardsTemplate } from './cardsTemplate';

const nothingDue = () =>
  messageTemplate(html`<p>${STR.noMoreCardsToReview}</p>`, {
    mood: 'glad',
    answer: html`<a class="btn btn-main" href="#learn/stack" data-reverse="false">${STR.Learn}</a>`,
  });

const enoughReviewed = (view: FlashcardView) =>
  messageTemplate(html`<p>${STR.noMoreCardsToReviewLimited}</p>`, {
    mood: 'glad',
    answer: html`<button class="btn btn-main" @click=${() => view.continueReviewing()}>${STR.btnContinueReviewingStr}</button>`,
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

/** The study screen: its cards, or why there are none. */
export function flashcardViewTemplate(view: FlashcardView) {
  if (view.slots.length) return cardsTemplate(view);
  if (view.isDone) return done(view);
  if (view.options.mode !== CONST.MODE_REVIEW) return emptyStep(view);
  return view.isLimitReached ? enoughReviewed(view) : nothingDue();
}
