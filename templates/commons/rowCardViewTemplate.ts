import { html, nothing } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import type { CardState } from '../../app/utils/constants/cards';
import { CardType } from '../../app/utils/database/CardType';
import type { StoredCard } from '../../app/utils/database/cardClass';
import { STR } from '../../app/utils/localization/STR';
import { learnedLanguage } from '../flashcard/learnedLanguage';
import { cardText } from './cardText';

const stateLabel = (state: CardState): string =>
  ({
    [CONST.STATE_VIRGIN]: STR.ClickToLearn,
    [CONST.STATE_TOLEARN]: STR.ToLearnCard,
    [CONST.STATE_NOLEARN]: STR.noLearnCard,
    [CONST.STATE_LEARNING]: STR.LearningCard,
  })[state];

const example = ({ typeCard, moreTxt, moreTxtTr }: StoredCard) =>
  (moreTxt || moreTxtTr) && typeCard !== CardType.TYPE.PRONUNCIATION_SPELL
    ? html`<p lang=${learnedLanguage()}>${cardText(moreTxt)}</p><p>${cardText(moreTxtTr)}</p>`
    : nothing;

/** A card that the learner has chosen or set aside says so in place of its translation. */
const lines = (card: StoredCard, state: CardState) =>
  state === CONST.STATE_TOLEARN || state === CONST.STATE_NOLEARN
    ? html`<p>${stateLabel(state)}</p>`
    : html`<p>${cardText(card.translation)}</p>${example(card)}`;

const stateButton = (state: CardState) =>
  html`<button class="btn-icon icon cardlist-element-state ${state}" data-state=${state} aria-label=${stateLabel(state)}></button>`;

/** A card in a list. Content pages hold it as text, so that the screen around it listens to the taps on its buttons. */
export function rowCardViewTemplate(card: StoredCard, index: number) {
  const state = CONST.getClassStateFromType(card.type);
  return html`
    <li class="cardlist-element card_${index}" data-id=${card.id} data-index=${index} data-state=${state}>
      <button class="btn-icon icon cardlist-btn-playsound" data-id=${card.id} data-index=${index} aria-label=${STR.Listen}></button>
      <div class="row"><div><h2 lang=${learnedLanguage()}>${cardText(card.original)}</h2>${lines(card, state)}</div></div>
      ${CardType.canBeAddedToLearningStack(card) ? stateButton(state) : nothing}
    </li>`;
}
