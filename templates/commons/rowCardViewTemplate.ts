import { html, nothing } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import type { CardState } from '../../app/utils/constants/cards';
import { CardType } from '../../app/utils/database/CardType';
import type { StoredCard } from '../../app/utils/database/cardClass';
import { STR } from '../../app/utils/localization/STR';
import { cardText } from './cardText';
import { learnedLanguage } from './learnedLanguage';

export const stateLabel = (state: CardState, isInReviewList = false): string =>
  ({
    [CONST.STATE_VIRGIN]: STR.ClickToLearn,
    [CONST.STATE_TOLEARN]: STR.ToLearnCard,
    [CONST.STATE_NOLEARN]: isInReviewList ? STR.noReviewCard : STR.noLearnCard,
    [CONST.STATE_LEARNING]: STR.LearningCard,
  })[state];

function originalFirst({ typeCard, original, translation, moreTxt, moreTxtTr }: StoredCard) {
  const lang = learnedLanguage();
  return (moreTxt || moreTxtTr) && typeCard !== CardType.TYPE.PRONUNCIATION_SPELL
    ? html`<h2 lang=${lang}>${cardText(original)}</h2><p>${cardText(translation)}</p><p lang=${lang}>${cardText(moreTxt)}</p><p>${cardText(moreTxtTr)}</p>`
    : html`<h2 lang=${lang}>${cardText(original)}</h2><p>${cardText(translation)}</p>`;
}

function translationFirst({ original, translation, moreTxt, moreTxtTr }: StoredCard) {
  const lang = learnedLanguage();
  const hasExample = [moreTxt, moreTxtTr].some((text) => text.replaceAll('&nbsp;', '').trim());
  return html`<h2>${cardText(translation)}</h2><p lang=${lang}>${cardText(original)}</p>
    ${hasExample ? html`<p>${cardText(moreTxtTr)}</p><p lang=${lang}>${cardText(moreTxt)}</p>` : nothing}`;
}

/** A card that the learner has chosen or set aside says so in place of its translation. A full-screen page has only a title. */
function texts(card: StoredCard, state: CardState, label: string) {
  if (card.title) return html`<h2>${cardText(card.title)}</h2>`;
  if (state === CONST.STATE_TOLEARN || state === CONST.STATE_NOLEARN)
    return html`<h2 lang=${learnedLanguage()}>${cardText(card.original)}</h2><p>${label}</p>`;
  return card.typeCard === 'GENERATED_RECAP' ? translationFirst(card) : originalFirst(card);
}

const stateButton = (state: CardState, label: string) =>
  html`<button class="btn-icon icon cardlist-element-state ${state}" data-state=${state} aria-label=${label}></button>`;

/** A card in a list. Content pages hold it as text, so that the screen around it listens to the taps on its buttons. */
export function rowCardViewTemplate(card: StoredCard, index: number, isInReviewList = false) {
  const state = CONST.getClassStateFromType(card.type);
  const label = stateLabel(state, isInReviewList);
  return html`
    <li class="cardlist-element card_${index}" data-id=${card.id} data-index=${index} data-state=${state} data-type=${card.typeCard ?? ''}>
      <button class="btn-icon icon cardlist-btn-playsound" data-id=${card.id} data-index=${index} aria-label=${STR.Listen}></button>
      <a class="row" href="#card/${card.id}" data-reverse="false"><div>${texts(card, state, label)}</div></a>
      ${CardType.canBeAddedToLearningStack(card) ? stateButton(state, label) : nothing}
    </li>`;
}
