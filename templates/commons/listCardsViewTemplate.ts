import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { CardType } from '../../app/utils/CardType';
import type { StoredCard } from '../../app/utils/database/cardClass';
import { STR } from '../../app/utils/STR';
import { Util } from '../../app/utils/Util';
import { rowCardViewTemplate } from './rowCardViewTemplate';

const pageRow = ({ id, title }: StoredCard, index: number) => html`
  <li class="cardlist-element card_${index}" data-index=${index}>
    <a class="row" href="#page/${id}" data-reverse="false"><div><h2>${markup(Util.cleanCard(title ?? ''))}</h2></div></a>
  </li>`;

export const listCardsViewTemplate = (cards: StoredCard[]) => html`<ol class="content-list">
  ${cards.map((card, index) => (CardType.isCardPage(card.typeCard) ? pageRow(card, index) : rowCardViewTemplate(card, index)))}
  ${cards.length ? nothing : html`<li class="list-empty-message">${STR.ListEmpty}</li>`}
</ol>`;
