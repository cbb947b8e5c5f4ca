import { html } from 'lit-html';

export const pushIdentifierTemplate = (id: string) => html`<span class="push-identifier">${id}</span>`;
