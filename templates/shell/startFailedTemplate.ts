import { html } from 'lit-html';
import { STR } from '../../app/utils/STR';
import { messageTemplate } from './messageTemplate';

// Without a string table the app still has to say what is wrong.
const builtIn = {
  title: 'KavaTrilo can’t start.',
  advice: 'Please check your connection and that your device has some free space, then try again.',
  retry: 'Try again',
};

export const startFailedTemplate = (onRetry: () => void) =>
  messageTemplate(html`<h2>${STR.startFailedTitle ?? builtIn.title}</h2><p>${STR.startFailedAdvice ?? builtIn.advice}</p>`, {
    mood: 'asleep',
    answer: html`<button class="btn btn-main" @click=${onRetry}>${STR.btnRetryNow ?? builtIn.retry}</button>`,
  });
