/*
 * Shows the message that Leaderboards prepares, with a button to try again. What a retry does is
 * left to the caller's handler.
 */
import { html } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import { Leaderboards } from '../../app/utils/social/Leaderboards';
import { messageTemplate } from '../shell/messageTemplate';

export const scoreboardFailedTemplate = (onRetry: () => void) =>
  messageTemplate(html`<h2>${markup(Leaderboards.prepareMessage())}</h2>`, {
    mood: 'asleep',
    answer: html`<button class="btn btn-main" @click=${onRetry}>${STR.btnRetryNow}</button>`,
  });
