import { html, nothing } from 'lit-html';
import { guard } from 'lit-html/directives/guard.js';
import { keyed } from 'lit-html/directives/keyed.js';
import type { Card } from '../../app/models/Card';
import { markup } from '../../app/platform/cleanHtml';
import { Util } from '../../app/utils/base/Util';
import { CONST } from '../../app/utils/constants/Constants';
import { CardType } from '../../app/utils/database/CardType';
import { STR } from '../../app/utils/localization/STR';
import { SoundManager } from '../../app/utils/sound/SoundManager';
import type { CardView } from '../../app/views/card/CardView';
import { INDICATION } from '../../app/views/card/cardTexts';
import { linksOfCard } from '../../app/views/card/outsideLinks';
import { areTranscriptsShown, recognitionNotice } from '../../app/views/commons/cardRemarks';
import { cardImageTemplate } from '../commons/cardImageTemplate';
import { learnedLanguage } from '../commons/learnedLanguage';
import { stateLabel } from '../commons/rowCardViewTemplate';
import { withPicture } from '../commons/withPicture';
import { longestWord, speakerIcon } from '../flashcard/faceTextTemplate';
import { outsideLinksTemplate } from './outsideLinksTemplate';

/** An indication leads to the page that explains such notes. */
const withLinkedIndications = (text: string) =>
  text.replace(new RegExp(INDICATION, 'gs'), `<a class="indication" href="#page/${CONST.CONVENTIONS_PAGE}" data-reverse="false">$1</a>`);

const tools = (view: CardView, card: Card) => html`
  <button class="btn-icon icon btn-favourite" data-favourite=${card.attributes.favourite ? 'is-favourite' : 'is-unfavourite'}
    aria-label=${STR.favouriteCard} aria-pressed=${!!card.attributes.favourite} @click=${() => view.updateFavourite(card)}></button>
  <button class="btn-icon icon btn-edit" aria-label=${STR.Edit} @click=${() => view.edit(card)}></button>`;

function examples(card: Card) {
  const { moreTxt, moreTxtTr } = card.attributes;
  const speak = moreTxt ? () => SoundManager.playWithSoundSynthesis(moreTxt) : nothing;
  // A paragraph cannot hold the paragraphs that some examples come in.
  const text = (example: string) => markup(Util.customTrim(example, '<p>|</p>'));
  return html`
    ${moreTxt ? html`<p class="details answer with-sound" lang=${learnedLanguage()} @click=${speak}>${text(moreTxt)}${speakerIcon()}</p>` : nothing}
    ${moreTxtTr ? html`<p class="details question" @click=${speak}>${text(moreTxtTr)}</p>` : nothing}`;
}

function picture(card: Card) {
  const credit = card.getLicenceLink();
  const creditLine = credit ? html`<p>${STR.imageBy} ${markup(credit)}</p>` : nothing;
  return withPicture(card, (address) => html`<div class="image-with-licence">${cardImageTemplate(address)}${creditLine}</div>`);
}

function content(view: CardView, card: Card) {
  const { original, translation, title, trans_original, typeCard } = card.attributes;
  const isLong = Util.removeHtml(original).length > CONST.LONG_CARD_LENGTH;
  return html`
    <div class="flashcard-content" data-length=${isLong ? 'long' : 'normal'}>
      <p class="card question">${markup(title ?? translation)}</p>
      <p class="card answer" lang=${learnedLanguage()} style="--letters: ${longestWord(original)}">${markup(withLinkedIndications(original))}</p>
      ${trans_original && areTranscriptsShown() ? html`<p class="transcript trans_original">${markup(trans_original)}</p>` : nothing}
      ${CardType.isCardPage(typeCard) ? nothing : tools(view, card)}
      ${examples(card)}
      ${typeCard === CardType.TYPE.ORIGINAL_TRANSLATION ? html`<p class="card-origtrans-warning">${recognitionNotice()}</p>` : nothing}
      ${card.isModifiedByUser() && !card.isCreatedByUser() ? html`<p class="card-modified-warning">${STR.cardIsModified}</p>` : nothing}
      ${guard([card.attributes.image], () => picture(card))}
    </div>`;
}

/** The message is the button's label, since it says "tap here". */
const stateControl = (view: CardView, card: Card) => html`
  <label class="card-detail-state">
    <span class="card-detail-state-msg" aria-live="polite">
      ${stateLabel(card.state)}${card.state === CONST.STATE_LEARNING ? html`<small>(${STR.ClickNoLearn})</small>` : nothing}
    </span>
    <button class="btn-icon icon btn-state ${card.state}" data-state=${card.state} @click=${() => view.changeState(card)}></button>
  </label>`;

const details = (view: CardView, card: Card) => html`
  <div class="card-details">
    ${content(view, card)}
    <div class="card-detail-options">
      <button class="btn-listen icon" aria-label=${STR.Listen} @click=${() => SoundManager.play(card)}></button>
      ${card.canBeAddedToLearningStack() ? stateControl(view, card) : nothing}
    </div>
    ${outsideLinksTemplate(linksOfCard(card.attributes))}
    ${view.canReport(card) ? html`<button class="btn-flat icon btn-reportbug" @click=${() => view.reportbug(card)}>${STR.SendBug}</button>` : nothing}
  </div>`;

/** Each visit has elements of its own: a picture that failed stays hidden. */
export const cardDetailsViewTemplate = (view: CardView, card: Card) => html`${keyed(view, details(view, card))}`;
