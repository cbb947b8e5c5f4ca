import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { cardText } from './cardText';
import type { RowCard } from './RowCard';

const openRow = ({ id, title }: RowCard, index: number) => html`
  <li class="cardlist-element card_${index}" data-index=${index}>
    <a class="row" href="#page/${id}" data-reverse="false"><i class="icon cardlist-img-page"></i><div><h2>${cardText(title)}</h2></div></a>
  </li>`;

// No link: it must not open in a new tab either.
const lockedRow = ({ title }: RowCard, index: number) => html`
  <li class="cardlist-element card_${index} cardlist-locked bonusLocked" data-index=${index}>
    <button class="row">
      <i class="icon cardlist-img-locker" role="img" aria-label=${STR.lockedBonus}></i><div><h2>${cardText(title)}</h2></div>
    </button>
  </li>`;

/** A row that shows only a title: a page, or any bonus that is still locked. */
export const rowPageViewTemplate = (card: RowCard, index: number) => (card.bonusLocked ? lockedRow(card, index) : openRow(card, index));
