import { html, nothing, type TemplateResult } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import { STR } from '../../app/utils/localization/STR';
import type { CardScreen } from '../../app/views/flashcard/FlashcardBase';
import { isGraded } from '../../app/views/flashcard/faceLayouts';
import { GRADES } from '../../app/views/flashcard/StudySession';

const gradeLabels = { review: 'btnAgain', hard: 'btnDifficult', ok: 'btnGood', perfect: 'btnPerfect' } as const;

/** What agrees with the writing check. */
const highlight = ({ isCorrect }: CardScreen, isPassed: boolean) => (isCorrect === isPassed ? 'highlighted' : '');

const evaluation = (view: CardScreen) => html`
  <div class="evaluation">${GRADES.map((grade, key) => {
    const label = STR[gradeLabels[grade]];
    return html`<button class="btn btn-answer ${highlight(view, key > 0)}" data-answer=${grade} title="${label} (${key})"
      @click=${() => view.handleEvaluationAnswer?.(grade)}>${label}</button>`;
  })}</div>`;

const recordCompare = (view: CardScreen) => html`
  <div class="record-compare">
    <button class="btn btn-training-answer" data-answer="again" @click=${() => view.handleTrainingAnswer(false)}>${STR.btnAgain}</button>
    <button class="btn btn-main btn-training-answer" data-answer="next" @click=${() => view.handleTrainingAnswer(true)}>${STR.Next}</button>
  </div>`;

const training = (view: CardScreen) => html`
  <div class="training">
    <button class="btn btn-answer btn-training-answer ${highlight(view, false)}" data-answer="review"
      @click=${() => view.handleTrainingAnswer(false)}>${STR.Wrong}</button>
    <button class="btn btn-answer btn-training-answer ${highlight(view, true)}" data-answer="correct"
      @click=${() => view.handleTrainingAnswer(true)}>${STR.Right}</button>
  </div>`;

function answers(view: CardScreen) {
  const { mode } = view.currentFace!;
  if (isGraded(mode)) return evaluation(view);
  return mode === CONST.MODE_RECORD_COMPARE ? recordCompare(view) : training(view);
}

const dropSecondTap = (view: CardScreen) => ({
  capture: true,
  handleEvent: (tap: MouseEvent) => view.isSecondTap(tap) && tap.stopPropagation(),
});

const turnButton = (view: CardScreen) => html`
  <button class="btn btn-main btn-returncard" title=${isGraded(view.currentFace!.mode) ? STR.FlipCardKeys : nothing}
    @click=${() => view.handleReturnCard()}>${STR.FlipCard}</button>`;

/** A bar fades in while the card moves to its side, and can be used once the card is there. */
function bar(view: CardScreen, side: 'front' | 'back', buttons: TemplateResult) {
  const sideUp = view.currentSlot?.isFlipped ? 'back' : 'front';
  return html`<div class="${side} ${side === sideUp ? '' : 'invisible_class'}" ?inert=${side !== view.side}>${buttons}</div>`;
}

/** Both bars keep their place, so that the card stays as high as it is. */
export const flashcardActionsTemplate = (view: CardScreen) => html`
  <div class="flashcard-actions" @click=${dropSecondTap(view)}>
    ${bar(view, 'front', turnButton(view))}
    ${bar(view, 'back', answers(view))}
  </div>`;
