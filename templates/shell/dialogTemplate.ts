import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/STR';
import type { DialogAnswer, DialogParams } from '../../app/views/DialogBox';

const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

export const dialogTemplate = (
  { title, message, content, btnOK = 'Ok', btnNO, showCloseButton }: DialogParams,
  onAnswer: (answer: DialogAnswer) => void,
) => html`
  <div id="dialogbox" class="dialogbox" role="dialog" aria-modal="true" aria-labelledby="dialog-title" aria-describedby="dialog-message">
    ${showCloseButton ? html`<button class="btn-icon icon close_button" aria-label=${STR.Close} @click=${() => onAnswer('closed')}></button>` : nothing}
    <h2 id="dialog-title">${title}</h2>
    <div id="dialog-message" class="startup-poll-msg">${message}</div>
    ${content}
    <div class="dialog-buttons">
      ${btnNO ? html`<button class="btn-flat btn-no" @click=${() => onAnswer('no')}>${btnNO}</button>` : nothing}
      <button class="btn btn-main btn-ok" @click=${() => onAnswer('ok')}>${capitalised(btnOK)}</button>
    </div>
  </div>`;
