import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/STR';
import type { MenuEntry } from '../../app/views/menus';
import { badge } from './navFooterTemplate';

const item = ({ id, label, href, badge: count }: MenuEntry, isCurrent: boolean) => html`
  <li><a id=${id} class=${isCurrent ? 'current' : ''} aria-current=${isCurrent ? 'page' : nothing} href=${href}
    data-transition="slide" data-reverse="true" data-reload="true" data-cleanhistory="true">
    <span class="icon">${badge(count)}</span><span>${STR[label]}</span></a></li>`;

export const sideMenuTemplate = (entries: MenuEntry[], current: { item?: string; href?: string }, isHome: boolean) => html`
  ${isHome ? nothing : html`<a class="btn-dashboard" href="#index" data-reverse="true" aria-label=${STR.menuHome}><i class="face"></i></a>`}
  <ul>${entries.map((entry) => item(entry, current.href ? entry.href === current.href : entry.id === current.item))}</ul>`;
