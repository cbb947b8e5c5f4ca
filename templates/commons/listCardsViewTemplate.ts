import { html, nothing } from 'lit-html';
import { CardType } from '../../app/utils/database/CardType';
import { STR } from '../../app/utils/localization/STR';
import type { RowCard } from './RowCard';
import { rowCardViewTemplate } from './rowCardViewTemplate';
import { rowPageViewTemplate } from './rowPageViewTemplate';

const hasPageRow = ({ typeCard }: RowCard) => typeCard === CardType.TYPE.PAGE || typeCard === CardType.TYPE.PAGE_GENERATOR;

export const listCardsViewTemplate = (cards: RowCard[], isInReviewList = false) => html`<ol class="content-list card-rows">
  ${cards.map((card, index) =>
    card.bonusLocked || hasPageRow(card) ? rowPageViewTemplate(card, index) : rowCardViewTemplate(card, index, isInReviewList),
  )}
  ${cards.length ? nothing : html`<li class="list-empty-message">${STR.ListEmpty}</li>`}
</ol>`;
