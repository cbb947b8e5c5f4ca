import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { messageTemplate } from '../shell/messageTemplate';

/** For an address of something that this installation does not have. */
export const notOfferedTemplate = (text: string) =>
  messageTemplate(html`<p>${text}</p>`, {
    mood: 'asleep',
    answer: html`<a class="btn btn-main" href="#index" data-reverse="true">${STR.menuHome}</a>`,
  });
