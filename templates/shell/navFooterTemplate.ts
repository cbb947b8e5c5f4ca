import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/STR';
import type { MenuEntry } from '../../app/views/menus';

export const badge = (text: string | undefined) => (text ? html`<span class="badge">${text}</span>` : nothing);

const tab = ({ id, label, href, badge: count }: MenuEntry, isCurrent: boolean) => html`
  <li><a id=${id} class=${isCurrent ? 'current' : ''} aria-current=${isCurrent ? 'page' : nothing} href=${href}
    data-transition="up-reveal" data-cleanhistory="true" data-reverse=${id === 'navbar_index' ? nothing : 'false'}>
    <span class="icon">${badge(count)}</span><span class="navbar-label">${STR[label]}</span></a></li>`;

export const navFooterTemplate = (entries: MenuEntry[], current: string | undefined) =>
  entries.length ? html`<ul>${entries.map((entry) => tab(entry, entry.id === current))}</ul>` : nothing;
