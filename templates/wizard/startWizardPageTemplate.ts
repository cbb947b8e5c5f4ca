import { html } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import type { StartWizardView } from '../../app/views/wizard/StartWizardView';

/** A text to read in the middle of the wizard. */
export const startWizardPageTemplate = ({ stepContent: { attributes }, onTap }: StartWizardView) => html`
  <div class="screen" @click=${onTap}>
    <article class="wizard-content wizard-text">
      <h1>${markup(attributes.title)}</h1>
      ${markup(attributes.content)}
    </article>
    <div class="actions"><button class="btn btn-main btn-back">${STR.Back}</button></div>
  </div>`;
