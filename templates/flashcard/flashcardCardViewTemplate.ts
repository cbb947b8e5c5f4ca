import { html, nothing } from 'lit-html';
import { guard } from 'lit-html/directives/guard.js';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/STR';
import type { FaceRole, FaceText } from '../../app/views/flashcard/Face';
import type { CardSlot } from '../../app/views/flashcard/FlashcardBase';
import type { FlashcardView } from '../../app/views/flashcard/FlashcardView';
import { learnedLanguage } from './learnedLanguage';

/** A screen with cards: what can be done on a face. */
type Host = Pick<FlashcardView, 'currentSlot' | 'handleReturnCard' | 'play' | 'playExample' | 'showDetails'>;

const classes: Record<FaceRole, string> = {
  question: 'card question',
  answer: 'card answer',
  phon: 'phon',
  example: 'details answer',
  more: 'details question',
  notice: 'card-origtrans-warning',
};

function textTemplate(host: Host, canListen: boolean, { role, text, transcript, isLearned }: FaceText) {
  const isExample = role === 'example' || role === 'more';
  const hasSound = canListen && isLearned && !isExample;
  const onTap = () => (isExample ? host.playExample() : hasSound && host.play());
  return html`<p class="${classes[role]} ${hasSound ? 'with-sound action-listen' : ''}" lang=${isLearned ? learnedLanguage() : nothing} @click=${onTap}
    >${markup(text)}${transcript ? html`<span class="transcript">${markup(transcript)}</span>` : nothing}</p>`;
}

const categoryLink = ({ category }: CardSlot) =>
  html`<div class="categoryLink">${
    category ? html`<a href="#explore/1/${category.id}" data-reverse="false">${markup(category.name)}</a>` : nothing
  }</div>`;

/** The question is the app's, the answer the learner's. */
function faceTemplate(host: Host, slot: CardSlot, side: 'front' | 'back') {
  const { card, face } = slot;
  const { texts, isLong, canListen } = face[side];
  const isFront = side === 'front';
  const extra = isFront ? face.extraFrontContent : face.extraBackContent;
  const hasImage = !isFront || !face.isReverse;
  return html`
    <div class="${side} flashcard-face" data-id=${card.id}>
      ${categoryLink(slot)}
      <div class="flashcard-content" data-length=${isLong ? 'long' : 'normal'} tabindex="-1">
        ${texts.length ? html`<div class="cardTextDetail">${guard([texts], () => texts.map((text) => textTemplate(host, canListen, text)))}</div>` : nothing}
        ${extra?.()}
        ${hasImage ? face.image?.() : nothing}
      </div>
      <div class="flashcard-options__container">
        ${canListen ? html`<button class="btn-listen icon" aria-label=${STR.Listen} @click=${() => host.play()}></button>` : nothing}
        ${isFront ? face.extraFrontOptions?.() : detailsButton(host)}
      </div>
    </div>`;
}

const detailsButton = (host: Host) =>
  html`<button class="btn-icon icon btn-details" aria-label=${STR.cardDetails} @click=${() => host.showDetails()}></button>`;

function motion({ isFlipped, isLeaving }: CardSlot, isCurrent: boolean): string {
  if (isLeaving) return 'flipped slide-left';
  if (!isCurrent) return 'is-next';
  return isFlipped ? 'is-current flipped' : 'is-current';
}

/** A tap on the card turns it, but not where it has letters or a microphone: there it would give the answer away by mistake. */
const turn =
  (host: Host, { face }: CardSlot) =>
  (event: Event) => {
    const isForControl = (event.target as Element).closest('a, button, .with-sound, .details');
    if (!face.extraFrontContent?.() && !isForControl) void host.handleReturnCard();
  };

/** A card with both its faces. */
export const flashcardCardViewTemplate = (host: Host, slot: CardSlot) => html`
  <div class="flashcard-card ${motion(slot, slot === host.currentSlot)}" ?inert=${slot !== host.currentSlot} @click=${turn(host, slot)}>
    ${faceTemplate(host, slot, 'front')}
    ${faceTemplate(host, slot, 'back')}
  </div>`;
