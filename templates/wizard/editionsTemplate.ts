import { html } from 'lit-html';
import { fillText, STR } from '../../app/utils/localization/STR';
import { DynSTR } from '../../app/utils/placeholders/DynSTR';

/** The courses that a dialog offers, the first of them chosen. */
export const editionsTemplate = (courses: string[], onChoose: (course: string) => void) => html`
  <div class="editions" role="radiogroup">
    ${courses.map(
      (course, place) => html`
        <label class="choice">
          <input type="radio" name="edition" ?checked=${place === 0} ?hidden=${courses.length === 1} @change=${() => onChoose(course)}>
          <img class="language-flag" src="img/zorv_${course}.png" alt="">
          ${fillText(STR.changeToApp, { 0: DynSTR.getLanguageName(course) ?? course })}
        </label>`,
    )}
  </div>`;
