import { html } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';

export const dynPageTemplate = (contentHtml: string, onTap: (event: Event) => void) =>
  html`<div id="dynamic_content" class="pageViewContent" @click=${onTap}>${markup(contentHtml)}</div>`;
