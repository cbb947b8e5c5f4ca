/*
 * Draws the side menu: a home link and a course flag if they are asked for, then the entries in
 * the order given. It keeps no state, so a change shows once the caller renders it again with new
 * values.
 */
import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { MenuEntry } from '../../app/views/shell/menus';
import { courseFlagTemplate } from './courseFlagTemplate';
import { menuEntryTemplate } from './menuEntryTemplate';

export type SideMenuState = {
  entries: MenuEntry[];
  /**
   * Compared by identity, so it has to be the very object from entries; a copy with equal fields
   * would mark nothing.
   */
  current?: MenuEntry;
  showHomeLink: boolean;
  showLanguageSelection: boolean;
};

/** Every entry starts afresh, but for the companion site: its frame stays loaded. */
const move = ({ id }: MenuEntry) =>
  id === 'sideitem_zorvweb' ? { reverse: 'false' } : { transition: 'slide', reverse: 'true', reload: 'true', cleanhistory: 'true' };

const homeLink = () => html`<a class="btn-dashboard" href="#index" data-reverse="true" aria-label=${STR.menuHome}><i class="face"></i></a>`;

export const sideMenuTemplate = ({ entries, current, showHomeLink, showLanguageSelection }: SideMenuState) => html`
  ${showHomeLink ? homeLink() : nothing}
  ${showLanguageSelection ? courseFlagTemplate() : nothing}
  <ul>${entries.map((entry) => menuEntryTemplate(entry, entry === current, move(entry)))}</ul>`;
