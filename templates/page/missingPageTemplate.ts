import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { messageTemplate } from '../shell/messageTemplate';

export const missingPageTemplate = () =>
  messageTemplate(html`<p>${STR.pageNotFound}</p>`, {
    mood: 'asleep',
    answer: html`<a class="btn btn-main" href="#index" data-reverse="true">${STR.menuHome}</a>`,
  });
