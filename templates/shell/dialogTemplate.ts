import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import type { DialogAnswer, DialogParams, DialogText, TableText } from '../../app/utils/base/DialogParams';
import { ViewUtils } from '../../app/utils/base/ViewUtils';
import { fillText, STR } from '../../app/utils/localization/STR';
import { tickBoxTemplate } from './choiceTemplates';

const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

// Quotes too, since a placeholder may stand in an attribute.
const escaped = (value: string | number) => ViewUtils.htmlEncode(`${value}`).replaceAll('"', '&quot;').replaceAll("'", '&#39;');

function tableText({ key, values = {} }: TableText) {
  const valuesHtml = Object.entries(values).map(([name, value]) => [name, escaped(value)]);
  return markup(fillText(STR[key], Object.fromEntries(valuesHtml)));
}

export const dialogText = (given?: DialogText) => (typeof given === 'object' && 'key' in given ? tableText(given) : given);

export const dialogTemplate = (
  { title, message, content, tickBox, btnOK = 'Ok', btnNO, showCloseButton }: DialogParams,
  onAnswer: (answer: DialogAnswer) => void,
) => html`
  <div id="dialogbox" class="dialogbox" role="dialog" aria-modal="true" aria-labelledby=${title ? 'dialog-title' : 'dialog-message'} aria-describedby="dialog-message">
    ${showCloseButton ? html`<button class="btn-icon icon close_button" aria-label=${STR.Close} @click=${() => onAnswer('closed')}></button>` : nothing}
    <h2 id="dialog-title">${dialogText(title)}</h2>
    <div id="dialog-message" class="startup-poll-msg">${dialogText(message)}</div>
    ${content}
    ${tickBox ? tickBoxTemplate(tickBox.label, false, tickBox.onTick) : nothing}
    <div class="dialog-buttons">
      ${btnNO ? html`<button class="btn-flat btn-no" @click=${() => onAnswer('no')}>${btnNO}</button>` : nothing}
      <button class="btn btn-main btn-ok" @click=${() => onAnswer('ok')}>${capitalised(btnOK)}</button>
    </div>
  </div>`;
