import { DIFF_DELETE, DIFF_INSERT, type Diff } from 'diff-match-patch-es';
import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { WritingExercise } from '../../app/views/flashcard/writing/WritingExercise';
import { learnedLanguage } from '../commons/learnedLanguage';

const segment = ([operation, text]: Diff) => {
  if (operation === DIFF_DELETE) return html`<del>${text}</del>`;
  return operation === DIFF_INSERT ? html`<ins>${text}</ins>` : html`<span>${text}</span>`;
};

/** How it went, and what was too much or missing. */
export const writingBackTemplate = (exercise: WritingExercise) => html`
  <div class="written-evaluation-container writing-mode-content ${exercise.isLong ? 'is-long' : ''}">
    ${
      exercise.isCorrect
        ? html`<p class="written-evaluation good icon">${STR.writtenRight}</p>`
        : html`<p class="written-evaluation bad icon">${STR.writtenWrong}</p>
          <p class="written-result-back ${exercise.variant === 'letter' ? 'letter-spaced' : ''}" lang=${learnedLanguage()}
            dir=${exercise.isReverseWriting ? 'rtl' : nothing} aria-hidden="true">${exercise.difference.map(segment)}</p>
          <p class="only-heard">${STR.youWrote} <span lang=${learnedLanguage()}>${exercise.givenAnswer}</span></p>`
    }
  </div>`;
