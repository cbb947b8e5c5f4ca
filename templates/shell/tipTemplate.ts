/*
 * Draws a tip as a bubble with an optional title, its content and a close button. The button has
 * no listener of its own: its tap bubbles up to onTap, which can tell by the target what was hit.
 */
import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import type { TipParams } from '../../app/utils/base/TipParams';
import { STR } from '../../app/utils/localization/STR';

/** A tap on the bubble leaves the keys with the card. */
const leaveFocus = (press: Event) => press.preventDefault();

export const tipTemplate = ({ id, title, content }: TipParams, onTap: (tap: Event) => void) => html`
  <div class="callout tip" data-tip=${id} @click=${onTap} @mousedown=${leaveFocus}>
    <div role="alert">
      ${title ? html`<h2>${title}</h2>` : nothing}
      <div class="tip-content">${markup(content)}</div>
    </div>
    <button class="btn-icon icon" aria-label=${STR.Close}></button>
  </div>`;
