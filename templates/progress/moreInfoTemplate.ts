import { html } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import type { ProgressView } from '../../app/views/progress/ProgressView';

export const moreInfoTemplate = ({ texts, shareByEmail, showStatistics }: ProgressView) => html`
  <div class="progress-facts">${markup(texts?.moreInfoHtml)}</div>
  <div class="dialog-buttons">
    <button class="btn btn-share-progress icon" @click=${shareByEmail}>${STR.shareProgress}</button>
    <button class="btn btn-main" @click=${showStatistics}>${STR.moreCards}</button>
  </div>`;
