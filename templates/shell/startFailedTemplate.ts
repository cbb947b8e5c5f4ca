import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { StartFailure } from '../../app/views/shell/startFailure';
import { messageTemplate } from './messageTemplate';

const advice = {
  download: 'startFailedDownload',
  database: 'startFailedDatabase',
  browser: 'startFailedBrowser',
  slow: 'startFailedSlow',
} as const;

// Without a string table the app still has to say what is wrong: it is the table that did not come.
const builtIn = {
  title: 'KavaTrilo can’t start.',
  advice: 'A part of the app could not be loaded. Please check your connection, then try again.',
  retry: 'Try again',
};

export const startFailedTemplate = (failure: StartFailure, onRetry: () => void) =>
  messageTemplate(html`<h2>${STR.startFailedTitle ?? builtIn.title}</h2><p>${STR[advice[failure]] ?? builtIn.advice}</p>`, {
    mood: 'asleep',
    answer: html`<button class="btn btn-main" @click=${onRetry}>${STR.btnRetryNow ?? builtIn.retry}</button>`,
  });
