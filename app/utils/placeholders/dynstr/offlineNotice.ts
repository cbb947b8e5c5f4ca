import { html } from 'lit-html';
import { STR } from '../../localization/STR';

/** Stands in the place of what is of no use without a network. */
export const offlineNotice = () => html`<p class="error-msg">${STR.needConnectionForThisPage}</p>`;
