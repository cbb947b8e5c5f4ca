import { html, nothing } from 'lit-html';
import type { MenuEntry } from '../../app/views/shell/menus';
import { menuEntryTemplate } from './menuEntryTemplate';

const move = ({ id }: MenuEntry) => ({
  transition: 'up-reveal',
  cleanhistory: 'true',
  reverse: id === 'navbar_index' ? undefined : 'false',
});

export const navFooterTemplate = (entries: MenuEntry[], current: string | undefined) =>
  entries.length ? html`<ul>${entries.map((entry) => menuEntryTemplate(entry, entry.id === current, move(entry)))}</ul>` : nothing;
