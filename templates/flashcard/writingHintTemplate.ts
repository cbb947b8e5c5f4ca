import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { WritingExercise } from '../../app/views/flashcard/writing/WritingExercise';

/** The button goes with its use, and would take the focus with it. */
const useHint = (exercise: WritingExercise) => (event: Event) => {
  (event.target as Element).closest('.front')?.querySelector<HTMLElement>('.flashcard-content')?.focus({ preventScroll: true });
  exercise.showHint();
};

/** Keeps its place when it is gone, so that nothing moves under the thumb. */
export const writingHintTemplate = (exercise: WritingExercise) => html`
  <button class="btn-icon icon writing-hint ${exercise.isHintEnabled ? '' : 'invisible_class'}" aria-label=${STR.Hint}
    ?disabled=${!exercise.hint} @click=${useHint(exercise)}></button>`;
