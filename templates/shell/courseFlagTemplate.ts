import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { chooseCourse } from '../../app/views/shell/courseChoice';

export const courseFlagTemplate = () =>
  html`<button class="btn-icon icon btn-change-app-flag" aria-label=${STR.whichAppAskMsgShort} @click=${chooseCourse}></button>`;
