/*
 * Tells the learner that the app could not start, and offers to try again. Each text comes from
 * the string table if it is there, and otherwise from the English built in here. The part about
 * support is drawn only if the caller passes a handler for it.
 */
import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { Device } from '../../app/utils/device/Device';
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
  support: '<p>If the problem still persists, please do not hesitate and <a href="#" class="faq-link">contact us</a>.</p>',
  supportOnAndroid: `<p>Sometimes this problem can also be caused by cache issues. You might also need to stop the Google Play app and clear its cache first.<br />
    If the problem still persists, please try to follow the steps detailed <a href="#" class="faq-link">here</a>.</p>`,
};

function supportTemplate(onHelp: () => void) {
  // A text falls back only when it is null or undefined; one that the table holds as an empty
  // string stays empty.
  const text = Device.isAndroid ? (STR.errorOnLaunchMSGAndroid ?? builtIn.supportOnAndroid) : (STR.errorOnLaunchMSG ?? builtIn.support);
  // The link comes from a string, so no listener can be bound to it in the template. The tap is
  // caught on the wrapper instead and traced up to the link.
  const onTap = ({ target }: Event) => (target as Element).closest('.faq-link') && onHelp();
  return html`<div class="start-support" @click=${onTap}>${markup(text)}</div>`;
}

export const startFailedTemplate = (failure: StartFailure, onRetry: () => void, onHelp?: () => void) =>
  messageTemplate(
    html`
    <h2>${STR.startFailedTitle ?? builtIn.title}</h2>
    <p>${STR[advice[failure]] ?? builtIn.advice}</p>
    ${onHelp ? supportTemplate(onHelp) : nothing}`,
    {
      mood: 'asleep',
      answer: html`<button class="btn btn-main" @click=${onRetry}>${STR.btnRetryNow ?? builtIn.retry}</button>`,
    },
  );
