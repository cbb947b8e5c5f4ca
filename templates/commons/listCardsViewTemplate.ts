import { html, nothing } from 'lit-html';
import { CardType } from '../../app/utils/database/CardType';
import type { StoredCard } from '../../app/utils/database/cardClass';
import { STR } from '../../app/utils/localization/STR';
import { cardText } from './cardText';
import { rowCardViewTemplate } from './rowCardViewTemplate';

const pageRow = ({ id, title }: StoredCard, index: number) => html`
  <li class="cardlist-element card_${index}" data-index=${index}>
    <a class="row" href="#page/${id}" data-reverse="false"><div><h2>${cardText(title)}</h2></div></a>
  </li>`;

export const listCardsViewTemplate = (cards: StoredCard[]) => html`<ol class="content-list">
  ${cards.map((card, index) => (CardType.isCardPage(card.typeCard) ? pageRow(card, index) : rowCardViewTemplate(card, index)))}
  ${cards.length ? nothing : html`<li class="list-empty-message">${STR.ListEmpty}</li>`}
</ol>`;
