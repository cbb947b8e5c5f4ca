import { html, nothing } from 'lit-html';

/** A row that leads to an address, or does something itself. */
export type Link = {
  /** The class that chooses its picture. */
  icon: string;
  title: string;
  description?: string;
  href?: string;
  onTap?: () => void;
  /** The screens that were kept so far are dropped. */
  startsAfresh?: boolean;
  /** For a tip that points at the title. */
  titleClass?: string;
};

const content = ({ icon, title, description, titleClass }: Link) => html`
  <i class="link-picture icon ${icon}"></i>
  <div><h2 class=${titleClass ?? nothing}>${title}</h2>${description ? html`<p>${description}</p>` : nothing}</div>
  <i class="link-arrow icon"></i>`;

const row = (link: Link) =>
  link.href
    ? html`<a class="row" href=${link.href} data-reverse="false" data-cleanhistory=${link.startsAfresh ?? nothing}>${content(link)}</a>`
    : html`<button class="row" @click=${link.onTap}>${content(link)}</button>`;

/** What is false is left out. */
export const linkListTemplate = (links: (Link | false)[]) =>
  html`<ul class="content-list link-list">${links.map((link) => (link ? html`<li>${row(link)}</li>` : nothing))}</ul>`;
