import { html } from 'lit-html';
import type { CalloutParams } from '../../app/utils/base/CalloutParams';

export const calloutTemplate = ({ title, content }: CalloutParams) => html`
  <div class="callout" role="dialog" aria-labelledby="callout-title" tabindex="-1">
    <p id="callout-title">${title}</p>
    ${content}
  </div>`;
