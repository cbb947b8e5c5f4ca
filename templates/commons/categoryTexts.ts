import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import type { CategoryRecord } from '../../app/utils/database/cardClass';

export const categoryTexts = ({ name, description }: CategoryRecord) =>
  html`<div><h2>${markup(name)}</h2>${description ? html`<p>${markup(description)}</p>` : nothing}</div>`;
