import { html, nothing } from 'lit-html';
import type { Card } from '../../app/models/Card';
import { CONST } from '../../app/utils/constants/Constants';
import { STR } from '../../app/utils/localization/STR';
import type { LearningStackView } from '../../app/views/learn/LearningStackView';
import { stateInStack } from '../../app/views/learn/stackCards';
import { cardText } from '../commons/cardText';
import { learnedLanguage } from '../commons/learnedLanguage';
import { loadingTemplate } from '../shell/loadingTemplate';
import { messageTemplate } from '../shell/messageTemplate';

const options = (view: LearningStackView) => html`
  <div class="stack-options">
    <button class="stack-options-handle icon" aria-expanded=${view.optionsDisplayed} @click=${() => view.toggleOptions()}>${STR.tooEasyLevel}</button>
    ${
      view.optionsDisplayed
        ? html`
          <a class="btn btn-changelevel" href="#learn/changelevel" data-reverse="false" data-transition="down">${STR.changeLevel}</a>
          <a class="btn" href="#explore" data-reverse="false">${STR.selectCardsAndCats}</a>`
        : nothing
    }
  </div>`;

function secondLine({ attributes }: Card, state: string) {
  if (state === CONST.STATE_TOLEARN) return html`<p>${cardText(attributes.translation)}</p>`;
  return state === CONST.STATE_NOLEARN ? html`<p>${STR.noLearnCard}</p>` : nothing;
}

function cardRow(card: Card, index: number, view: LearningStackView) {
  const state = stateInStack(card);
  return html`
    <li class="cardlist-element card_${index}" data-id=${card.id} data-index=${index} data-state=${state}>
      <button class="row" aria-pressed=${state === CONST.STATE_TOLEARN} ?disabled=${state === CONST.STATE_LEARNING}
        @click=${() => view.toggleState(card)}>
        <div><h2 lang=${learnedLanguage()}>${cardText(card.attributes.original)}</h2>${secondLine(card, state)}</div>
        <i class="icon cardlist-element-state ${state} ${card.attributes.autoSelected ? 'auto-selected' : ''}"></i>
      </button>
    </li>`;
}

const nothingLeftTemplate = () =>
  messageTemplate(html`<p>${STR.noMoreCardsToLearnInKavaTrilo}</p>`, {
    answer: html`<a class="btn btn-main" href="#explore" data-reverse="false">${STR.selectCardsAndCats}</a>`,
  });

const stackTemplate = (view: LearningStackView) => html`
  <div class="learningstack-container screen">
    ${options(view)}
    <ol class="learning-stack-lst content-list">
      ${view.rows.map((card, index) => cardRow(card, index, view))}
      ${view.rows.length ? nothing : html`<li class="list-empty-message">${STR.noCardsToLearn}</li>`}
    </ol>
    <div class="actions">
      <button class="btn" @click=${() => view.moreCards()}>${STR.moreCards}&nbsp;+</button>
      <a class="btn btn-main" href=${view.stepsLink} data-reverse="false" @click=${(tap: Event) => view.holdWhenEmpty(tap)}>
        ${STR.learnCardsLong} (${view.cards.models.length})</a>
    </div>
  </div>`;

export function learningStackTemplate(view: LearningStackView) {
  if (view.state === 'loading') return loadingTemplate();
  return view.state === 'nothingLeft' ? nothingLeftTemplate() : stackTemplate(view);
}
