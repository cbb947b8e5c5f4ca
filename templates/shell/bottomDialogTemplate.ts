import { html, nothing } from 'lit-html';
import type { DialogAnswer, SheetParams } from '../../app/utils/base/DialogParams';
import { STR } from '../../app/utils/localization/STR';
import { dialogText } from './dialogTemplate';

export const bottomDialogTemplate = ({ title, message, content, btnOK }: SheetParams, onAnswer: (answer: DialogAnswer) => void) => html`
  <div id="bottom-dialog" class="bottom-dialog" role="dialog" aria-modal="true" aria-labelledby=${title ? 'sheet-title' : 'sheet-message'} tabindex="-1">
    <button class="btn-icon icon close_button-bottom-dialog" aria-label=${STR.Close} @click=${() => onAnswer('closed')}></button>
    <h2 id="sheet-title">${dialogText(title)}</h2>
    ${message ? html`<div id="sheet-message" class="startup-poll-msg">${dialogText(message)}</div>` : nothing}
    ${content}
    ${btnOK ? html`<div class="dialog-buttons"><button class="btn btn-main btn-ok" @click=${() => onAnswer('ok')}>${btnOK}</button></div>` : nothing}
  </div>`;
