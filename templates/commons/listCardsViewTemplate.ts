import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { CardType } from '../../app/utils/CardType';
import { CONST } from '../../app/utils/Constants';
import type { StoredCard } from '../../app/utils/database/cardClass';
import { Localization } from '../../app/utils/Localization';
import { STR } from '../../app/utils/STR';
import { Util } from '../../app/utils/Util';

const text = (value: string) => markup(Util.cleanCard(value));
const learnedLanguage = () => CONST.getCodeLangSynthesis(Localization.LOCALIZED.LANGUAGE_ORIGINAL) ?? nothing;

const example = ({ typeCard, moreTxt, moreTxtTr }: StoredCard) =>
  (moreTxt || moreTxtTr) && typeCard !== CardType.TYPE.PRONUNCIATION_SPELL
    ? html`<p lang=${learnedLanguage()}>${text(moreTxt)}</p><p>${text(moreTxtTr)}</p>`
    : nothing;

/** A card that the learner has chosen or set aside says so in place of its translation. */
function lines(card: StoredCard) {
  if (card.type === CONST.TYPE_TOLEARN) return html`<p>${STR.ToLearnCard}</p>`;
  if (card.type === CONST.TYPE_NOLEARN) return html`<p>${STR.noLearnCard}</p>`;
  return html`<p>${text(card.translation)}</p>${example(card)}`;
}

const cardRow = (card: StoredCard, index: number) => html`
  <li class="cardlist-element card_${index}" data-id=${card.id} data-index=${index} data-state=${CONST.getClassStateFromType(card.type)}>
    <div class="row"><div><h2 lang=${learnedLanguage()}>${text(card.original)}</h2>${lines(card)}</div></div>
  </li>`;

const pageRow = ({ id, title }: StoredCard, index: number) => html`
  <li class="cardlist-element card_${index}" data-index=${index}>
    <a class="row" href="#page/${id}" data-reverse="false"><div><h2>${text(title ?? '')}</h2></div></a>
  </li>`;

export const listCardsViewTemplate = (cards: StoredCard[]) => html`<ol class="content-list">
  ${cards.map((card, index) => (CardType.isCardPage(card.typeCard) ? pageRow(card, index) : cardRow(card, index)))}
  ${cards.length ? nothing : html`<li class="list-empty-message">${STR.ListEmpty}</li>`}
</ol>`;
