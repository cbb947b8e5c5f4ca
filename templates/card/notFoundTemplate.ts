import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { messageTemplate } from '../shell/messageTemplate';

export const notFoundTemplate = (said: string) =>
  messageTemplate(html`<p>${said}</p>`, {
    mood: 'asleep',
    answer: html`<a class="btn btn-main" href="#explore" data-reverse="false">${STR.theCategories}</a>`,
  });
