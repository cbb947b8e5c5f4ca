/*
 * Draws a page of the wizard with its buttons for skipping, going back and going on. None of the
 * buttons has a listener: each carries a class name, and its tap bubbles up to view.onTap. A class
 * renamed here has to be renamed there too.
 */
import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import type { StartWizardView } from '../../app/views/wizard/StartWizardView';

const quiet = (name: string, caption: string) => html`<button class="btn-flat ${name}">${caption}</button>`;
const main = (name: string, caption: string) => html`<button class="btn btn-main ${name}">${caption}</button>`;

const skip = ({ isIOSNotificationsStep }: StartWizardView) =>
  isIOSNotificationsStep ? quiet('btn-next-wizard-step-notif', STR.wizardRejectNotifications) : quiet('skip-wizard', STR.skipWizard);

/** The last page of the whole wizard has none: its own controls end it. */
function forward(view: StartWizardView) {
  // The order decides. The last page of a piece ends it even if it is the first one too, and a
  // first page, with step 0 or none, gets its own caption before the other cases are looked at.
  if (view.isPiece && view.isLastItem) return main('btn-exit-wizard', STR.Done);
  if (!view.options.step) return main('btn-next-wizard-step', STR.wizardGoMessage);
  if (view.isIOSNotificationsStep) return main('show-notifications-popup', STR.wizardAcceptNotifications);
  return view.canGoNext ? main('btn-next-wizard-step', STR.Next) : nothing;
}

/**
 * At step 0 there is no page to go back to, so that button is left out.
 */
const buttons = (view: StartWizardView) => html`
  <div class="actions wizard-actions">
    ${view.canSkip ? skip(view) : nothing}
    ${view.options.step ? quiet('back-wizard', STR.Back) : nothing}
    ${forward(view)}
  </div>`;

/** A page of the course, and the ways on from it. */
export const startWizardTemplate = (view: StartWizardView) => html`
  <div class="screen" @click=${view.onTap}>
    <div class="wizard-content ${view.hasBottomButtons ? '' : 'button-less'}">${markup(view.stepContent.attributes.content)}</div>
    ${view.hasBottomButtons ? buttons(view) : nothing}
  </div>`;
