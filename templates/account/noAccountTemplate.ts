import { html } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';

export const noAccountTemplate = (email: string) => html`${markup(STR.accountDoesntExist)} <b class="account-address">${email}</b>`;
