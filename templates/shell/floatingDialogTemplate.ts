import { html, nothing } from 'lit-html';
import type { DialogAnswer } from '../../app/utils/base/DialogParams';
import { STR } from '../../app/utils/localization/STR';
import type { FloatingParams } from '../../app/views/shell/FloatingDialogView';
import { dialogText } from './dialogTemplate';

export const floatingDialogTemplate = (
  { title, message, content, btnOK, avoidBlockUI }: FloatingParams,
  onAnswer: (answer: DialogAnswer) => void,
  onChat: () => void,
) => html`
  <div id="floating-dialog" class="floating-dialog" role=${avoidBlockUI ? 'status' : 'dialog'} aria-labelledby="floating-title" tabindex="-1">
    <button class="floating-chat" @click=${onChat}>
      <span class="message-teacher message-teacher-ai is-glad"></span>
      <b id="floating-title">${dialogText(title)}<i class="icon"></i></b>
      ${message ? html`<span class="head_ai">${dialogText(message)}</span>` : nothing}
    </button>
    <button class="btn-icon icon close_button-floating-dialog" aria-label=${STR.Close} @click=${() => onAnswer('closed')}></button>
    ${content}
    ${btnOK ? html`<div class="dialog-buttons"><button class="btn btn-main btn-ok" @click=${() => onAnswer('ok')}>${btnOK}</button></div>` : nothing}
  </div>`;
