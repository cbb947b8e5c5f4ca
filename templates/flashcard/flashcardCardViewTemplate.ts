import { html, nothing } from 'lit-html';
import { guard } from 'lit-html/directives/guard.js';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import type { CardHost, CardSlot } from '../../app/views/flashcard/FlashcardBase';
import { faceTextTemplate } from './faceTextTemplate';

const categoryLink = ({ category }: CardSlot) =>
  html`<div class="categoryLink">${
    category ? html`<a href="#explore/1/${category.id}" data-reverse="false">${markup(category.name)}</a>` : nothing
  }</div>`;

const pageLink = (id: string) =>
  html`<p class="external-link-container"><a href="#page/${encodeURIComponent(id)}" data-reverse="false">${id}</a></p>`;

/** The question is the app's, the answer the learner's. */
function faceTemplate(host: CardHost, slot: CardSlot, side: 'front' | 'back') {
  const { card, face } = slot;
  const { texts, isLong, canListen, canShowImage } = face[side];
  const isFront = side === 'front';
  const extra = isFront ? face.extraFrontContent : face.extraBackContent;
  const lines = () => texts.map((text) => faceTextTemplate(host, slot, side, text));
  return html`
    <div class="${side} flashcard-face" data-id=${card.id}>
      ${categoryLink(slot)}
      <div class="flashcard-content" data-length=${isLong ? 'long' : 'normal'} tabindex="-1">
        ${texts.length ? html`<div class="cardTextDetail">${guard([texts], lines)}</div>` : nothing}
        ${extra?.()}
        ${canShowImage ? face.image?.() : nothing}
        ${!isFront && face.linkedPage ? pageLink(face.linkedPage) : nothing}
      </div>
      <div class="flashcard-options__container">
        ${canListen ? html`<button class="btn-listen icon" aria-label=${STR.Listen} @click=${() => host.play()}></button>` : nothing}
        ${isFront ? face.extraFrontOptions?.() : detailsButton(host)}
      </div>
    </div>`;
}

const detailsButton = (host: CardHost) =>
  host.showDetails &&
  html`<button class="btn-icon icon btn-details" aria-label=${STR.cardDetails} @click=${() => host.showDetails?.()}></button>`;

function motion({ isFlipped, isLeaving }: CardSlot, isCurrent: boolean): string {
  if (isLeaving) return 'flipped slide-left';
  if (!isCurrent) return 'is-next';
  return isFlipped ? 'is-current flipped' : 'is-current';
}

/** A tap on the card turns it, but not where it has letters or a microphone: there it would give the answer away by mistake. */
const turn =
  (host: CardHost, { face }: CardSlot) =>
  (event: Event) => {
    const isForControl = (event.target as Element).closest('a, button, .with-sound');
    if (!face.extraFrontContent?.() && !isForControl) void host.handleReturnCard();
  };

/** A card with both its faces. */
export const flashcardCardViewTemplate = (host: CardHost, slot: CardSlot) => html`
  <div class="flashcard-card ${motion(slot, slot === host.currentSlot)}" ?inert=${slot !== host.currentSlot} @click=${turn(host, slot)}>
    ${faceTemplate(host, slot, 'front')}
    ${faceTemplate(host, slot, 'back')}
  </div>`;
