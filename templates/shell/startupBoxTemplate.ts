/*
 * Draws the dialog shown at startup, with its title, message, further content and up to two
 * buttons below. Answers go back through one callback: the button with the caption gives 'ok',
 * while the close icon, the action button and links give 'closed'. The action button has no
 * listener of its own and relies on the one around the whole box.
 */
import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { isWebAddress } from '../../app/platform/openOutside';
import type { DialogAnswer, StartupParams } from '../../app/utils/base/DialogParams';
import { STR } from '../../app/utils/localization/STR';

type OnAnswer = (answer: DialogAnswer) => void;

const actionButton = ({ buttonLabel = '', btnURL = '' }: StartupParams) => {
  // An empty label counts as none and gets the default caption too.
  const label = buttonLabel || STR.getOffer;
  return isWebAddress(btnURL)
    ? html`<a class="btn btn-main btn-redlight btn-startup" href=${btnURL} target="_blank">${label}</a>`
    : html`<button class="btn btn-main btn-redlight btn-startup">${label}</button>`;
};

function buttons(params: StartupParams, onAnswer: OnAnswer) {
  const { showCloseButton, closeCaption } = params;
  // Without a row of buttons, the icon above the picture still closes the box. A caption alone
  // brings one main button; the flag makes that one flat and puts the action beside it.
  if (!showCloseButton && !closeCaption) return nothing;
  return html`
    <div class="dialog-buttons">
      <button class="${showCloseButton ? 'btn-flat' : 'btn btn-main'} btn-ok" @click=${() => onAnswer('ok')}>${closeCaption || STR.Close}</button>
      ${showCloseButton ? actionButton(params) : nothing}
    </div>`;
}

/** A link of the message closes the box too: it may lead to a screen behind it. */
const isAction = ({ target }: Event) => (target as Element).closest('.btn-redlight, a[href]') !== null;

export const startupBoxTemplate = (params: StartupParams, onAnswer: OnAnswer) => html`
  <div id="startupbox" class="startupbox" role="dialog" aria-modal="true" aria-labelledby=${params.title ? 'startup-title' : 'startup-message'} tabindex="-1"
    @click=${(tap: Event) => isAction(tap) && onAnswer('closed')}>
    <button class="btn-icon icon close_button-startup-dialog" aria-label=${STR.Close} @click=${() => onAnswer('closed')}></button>
    <div class="startup-picture"><div class="message-teacher is-glad"></div></div>
    <h2 id="startup-title">${markup(params.title)}</h2>
    <div id="startup-message" class="startup-poll-msg">${markup(params.message)}</div>
    ${params.content}
    ${buttons(params, onAnswer)}
  </div>`;
