import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { WritingExercise } from '../../app/views/flashcard/writing/WritingExercise';

/** Keeps its place when it is gone, so that nothing moves under the thumb. */
export const writingHintTemplate = (exercise: WritingExercise) => html`
  <button class="btn-icon icon writing-hint ${exercise.isHintEnabled ? '' : 'invisible_class'}" aria-label=${STR.Hint}
    ?disabled=${!exercise.hint} @click=${() => exercise.showHint()}></button>`;
