import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';

/** It shows once it has loaded; one that does not load leaves its room to the text. */
const picture = (address: string) => html`<img class="cardImage" src=${address} alt="" @load=${show} @error=${hide}>`;

const show = ({ target }: Event) => (target as HTMLElement).classList.add('is-loaded');
const hide = ({ target }: Event) => ((target as HTMLElement).closest<HTMLElement>('.image-container')!.hidden = true);

/** The picture of a card. A tap tells who made it, where that is known. */
export const cardImageTemplate = (address: string, showCredit?: (picture: HTMLElement) => void) =>
  html`<div class="image-container">${showCredit ? withCredit(address, showCredit) : picture(address)}</div>`;

const withCredit = (address: string, showCredit: (picture: HTMLElement) => void) =>
  html`<button aria-label=${STR.aboutPicture} @click=${(tap: Event) => showCredit(tap.currentTarget as HTMLElement)}>${picture(address)}</button>`;
