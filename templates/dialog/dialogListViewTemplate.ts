import { html } from 'lit-html';
import type { Category } from '../../app/models/Category';
import { STR } from '../../app/utils/localization/STR';
import { showBonusLocked } from '../../app/views/commons/showBonusLocked';
import { listCategoriesViewTemplate } from '../commons/listCategoriesViewTemplate';
import { messageTemplate } from '../shell/messageTemplate';

export const dialogListViewTemplate = (dialogs: Category[]) =>
  dialogs.length
    ? html`<div id="listDialog" @click=${showBonusLocked}>${listCategoriesViewTemplate(dialogs)}</div>`
    : messageTemplate(html`<p>${STR.ListEmpty}</p>`, { mood: 'asleep' });
