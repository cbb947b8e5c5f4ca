/*
 * Tells the learner that a page is not there yet, and offers a link back home.
 */
import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { messageTemplate } from './messageTemplate';

export const notYetTemplate = () =>
  messageTemplate(html`<p>${STR.pageNotThereYet}</p>`, {
    mood: 'asleep',
    answer: html`<a class="btn btn-main" href="#index" data-reverse="true">${STR.menuHome}</a>`,
  });
