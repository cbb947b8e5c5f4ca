import { html } from 'lit-html';

/** The element may be given another picture later, so one that loads takes the mark off. */
const markMissing = ({ target, type }: Event) => (target as Element).classList.toggle('is-missing', type === 'error');

/** The picture at the start of a row. Without a network, a plain tile stands where the browser would draw a broken frame. */
export const rowPicture = (address: string, alt = '') => html`<img src=${address} alt=${alt} @load=${markMissing} @error=${markMissing} />`;
