import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { Key, WritingExercise } from '../../app/views/flashcard/writing/WritingExercise';
import { learnedLanguage } from '../commons/learnedLanguage';

const keyButton = (exercise: WritingExercise, key: Key) => {
  const isUsed = exercise.isUsed(key);
  // A used key stays in reach, so that whoever goes through the keys one by one does not lose the place.
  return html`<button class="btn btn-pick btn-choose-${exercise.variant} ${isUsed ? 'disabled' : ''}" aria-disabled=${isUsed}
    lang=${learnedLanguage()} @click=${() => exercise.choose(key)}>${key.label}</button>`;
};

/** The blanks are filled from the first one on. The next one is marked, since a long text scrolls along with it. */
function result({ writtenResult }: WritingExercise) {
  const [written = '', blank, left] = writtenResult.split(/(_+)(.*)/s);
  return html`${written}${blank ? html`<span class="next-blank">${blank}</span>${left}` : nothing}`;
}

/** What is written so far, and the keys. */
export const writingFrontTemplate = (exercise: WritingExercise) => html`
  <div class="writing-mode-content ${exercise.isLong ? 'is-long' : ''}" role="group" aria-label=${STR.writeAnswer}>
    <p class="written-result ${exercise.variant === 'letter' ? 'letter-spaced' : ''}" lang=${learnedLanguage()}
      dir=${exercise.isReverseWriting ? 'rtl' : nothing} aria-hidden="true" @click=${() => exercise.undoLastEdit()}
    >${result(exercise)}</p>
    <p class="only-heard" role="status" lang=${learnedLanguage()}>${exercise.givenAnswer}</p>
    <div class="writing-keyboard ${exercise.variant}-writing-keyboard">
      ${exercise.keys.map((key) => keyButton(exercise, key))}
      ${exercise.keys.length ? html`<button class="btn btn-undo icon" aria-label=${STR.Undo} @click=${() => exercise.undoLastEdit()}></button>` : nothing}
    </div>
  </div>`;
