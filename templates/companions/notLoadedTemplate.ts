import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { messageTemplate } from '../shell/messageTemplate';

/** Says what has not come over the network. */
export const notLoadedTemplate = (text: string, onRetry: () => void) =>
  messageTemplate(html`<p>${text}</p>`, {
    mood: 'asleep',
    answer: html`<button class="btn btn-main" @click=${onRetry}>${STR.btnRetryNow}</button>`,
  });
