import { html } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import { fillText, STR } from '../../app/utils/localization/STR';

/** After a change of level, while cards that the learner chose before still fill the stack. */
export const laterLevelTemplate = (cardCount: number, category: string | undefined, onFollow: () => void) => html`
  ${fillText(STR.WarningChangeLevelNoEffect, { 0: cardCount })}
  <a id="warning-change-level-dialog-link" href="#explore/2/${CONST.CATEGORY_CARD_SCHEDULED_TO_LEARN}" data-reverse="false"
    @click=${onFollow}>${category}</a>`;
