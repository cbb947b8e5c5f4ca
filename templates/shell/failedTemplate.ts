import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { messageTemplate } from './messageTemplate';

export const failedTemplate = (onRetry: () => void) =>
  messageTemplate(html`<h2>${STR.thereIsAPb}</h2><p>${STR.screenFailedMsg}</p>`, {
    mood: 'asleep',
    answer: html`<button class="btn btn-main" @click=${onRetry}>${STR.btnRetryNow}</button>`,
  });
