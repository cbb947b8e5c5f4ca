import { html, nothing } from 'lit-html';
import type { Card } from '../../app/models/Card';
import { markup } from '../../app/platform/cleanHtml';
import { Util } from '../../app/utils/base/Util';
import { CONST } from '../../app/utils/constants/Constants';
import { STR } from '../../app/utils/localization/STR';
import type { DialogView } from '../../app/views/dialog/DialogView';
import { learnedLanguage } from '../commons/learnedLanguage';
import { stateLabel } from '../commons/rowCardViewTemplate';

const isNarrator = ({ attributes }: Card) => !!attributes.genre?.split(' ').includes('comment');
const speakerOf = ({ attributes }: Card) => Util.removeHtml(attributes.moreTxt);

const text = (line: Card, isTranslated: boolean) =>
  isTranslated
    ? html`<span class="dialog-element-translation">${markup(line.attributes.translation)}</span>`
    : html`<span class="dialog-element-original" lang=${learnedLanguage()}>${markup(line.attributes.original)}</span>`;

function lineInScene(line: Card, step: string) {
  const person = html`<span class="dialog-element-person"><i class="face"></i>${speakerOf(line)}</span>`;
  const bubble = html`
    <div class="dialog-element-content"><p class="dialog-element-text">${text(line, step === CONST.MODE_DIALOG_AUDIO_TRAD)}</p></div>`;
  return html`${isNarrator(line) ? nothing : person}${step === CONST.MODE_DIALOG_ONLY_AUDIO ? nothing : bubble}`;
}

function lineToChoose(line: Card, isTranslated: boolean) {
  const { state } = line;
  const person = html`
    <button class="dialog-element-person" aria-label="${STR.Listen} ${speakerOf(line)}"><i class="face"></i>${speakerOf(line)}</button>`;
  const mark = html`<button class="btn-icon icon dialog-element-state ${state}" data-state=${state}
    aria-label=${stateLabel(state)} title=${stateLabel(state)}></button>`;
  return html`
    ${isNarrator(line) ? nothing : person}
    <div class="dialog-element-content">
      <button class="dialog-element-text">${text(line, isTranslated)}</button>${isNarrator(line) ? nothing : mark}
    </div>`;
}

/** The sheet shows only the current line, except in the last step. */
export function dialogContentViewTemplate(view: DialogView) {
  const { step } = view.options;
  const { lines, currentPlayingIndex } = view.playback;
  return lines.map(
    (line, index) => html`
      <li class="dialog-element ${step} ${index === currentPlayingIndex ? 'is-playing' : ''}" data-index=${index}
        @click=${({ target }: Event) => view.isChoosing && view.dialogElementSelected(index, target as Element)}>
        <div class=${line.attributes.genre ?? ''}>
          ${view.isChoosing ? lineToChoose(line, view.translated.has(line)) : lineInScene(line, step)}
        </div>
      </li>`,
  );
}
