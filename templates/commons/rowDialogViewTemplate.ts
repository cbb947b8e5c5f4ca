import { html, nothing } from 'lit-html';
import type { CategoryAttributes } from '../../app/models/Category';
import { CONST } from '../../app/utils/constants/Constants';
import { STR } from '../../app/utils/localization/STR';
import { byTheme, categoryPicture, dialogPictures } from './categoryPicture';
import { categoryTexts } from './categoryTexts';
import { rowPicture } from './rowPicture';
import { rowStatMeterTemplate } from './rowStatMeterTemplate';

const lockedRow = (dialog: CategoryAttributes) => html`
  <button class="row bonusLocked">
    ${rowPicture(dialogPictures() + byTheme('card_locked.svg'), STR.lockedBonus)}${categoryTexts(dialog)}
  </button>`;

const openRow = (dialog: CategoryAttributes) => html`
  <a class="row" href="#dialog/${dialog.id}/steps/${CONST.MODE_DIALOG_ONLY_AUDIO}" data-reverse="false">
    ${dialog.image ? rowPicture(dialogPictures() + categoryPicture(dialog.image)) : nothing}
    ${categoryTexts(dialog)}${rowStatMeterTemplate(dialog)}
  </a>`;

/** The screen around it answers a tap on "bonusLocked". */
export const rowDialogViewTemplate = (dialog: CategoryAttributes) =>
  html`<li class="list-row">${dialog.locked ? lockedRow(dialog) : openRow(dialog)}</li>`;
