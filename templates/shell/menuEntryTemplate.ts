import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { MenuEntry } from '../../app/views/shell/menus';

/** How the entry's page comes, as the attributes of its link. */
export type MenuMove = { transition?: string; reverse?: string; reload?: string; cleanhistory?: string };

/** A count belongs to the entry's name, a "+" does not. */
const badge = ({ badge: text, onBadgeTap }: MenuEntry) =>
  text ? html`<span class="badge" aria-hidden=${text === '+'} @click=${onBadgeTap}>${text}</span>` : nothing;

export const menuEntryTemplate = (entry: MenuEntry, isCurrent: boolean, move: MenuMove) => html`
  <li><a id=${entry.id} class=${isCurrent ? 'current' : ''} aria-current=${isCurrent ? 'page' : nothing} href=${entry.href} draggable="false"
    @click=${entry.onTap}
    data-transition=${move.transition ?? nothing} data-reverse=${move.reverse ?? nothing}
    data-reload=${move.reload ?? nothing} data-cleanhistory=${move.cleanhistory ?? nothing}>
    <span class="icon">${badge(entry)}</span><span class="navbar-label">${STR[entry.label]}</span></a></li>`;
