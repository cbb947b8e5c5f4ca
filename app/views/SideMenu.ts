import { render } from 'lit-html';
import { sideMenuTemplate } from '../../templates/shell/sideMenuTemplate';
import { CONST } from '../utils/Constants';
import { Localization } from '../utils/Localization';
import { Session } from '../utils/Session';
import { AppView } from './AppView';
import { learnEntry, type MenuEntry, onMenuChange } from './menus';

let current: { item?: string; href?: string } = {};
let entries: MenuEntry[] = [];

function draw(): void {
  if (entries.length)
    render(sideMenuTemplate(entries, current, Session.getCurrentView() === 'index'), document.getElementById('sideMenu')!);
}

/** Marks the entry that the panel names; a content page is marked by its own address. */
function mark(panel: HTMLElement, pageId?: string): void {
  current = pageId ? { href: `#page/${pageId}` } : { item: panel.dataset.sideitem };
  draw();
}

function dialogEntry(): MenuEntry[] {
  const { EXCLUDE_DIALOGS } = Localization.LOCALIZED;
  if (EXCLUDE_DIALOGS) return [];
  const exam = Localization.getExamApp();
  return exam
    ? [{ id: 'sideitem_dialog', label: 'menuExams', href: CONST.EXAMS_HELP_INDEX[exam] }]
    : [{ id: 'sideitem_dialog', label: 'menuDialog', href: '#dialog' }];
}

/** All pages, beside the panel on wide screens. */
export const SideMenu = {
  init(): void {
    Session.on('view-changed', draw);
    AppView.on('viewShown', ({ el, options }) => mark(el, (options as { pageId?: string }).pageId));
    onMenuChange((nbToReview) => {
      entries = [
        learnEntry('sideitem_learn', nbToReview),
        { id: 'sideitem_explore', label: 'menuExplore', href: '#explore' },
        { id: 'sideitem_search', label: 'Search', href: '#search' },
        ...dialogEntry(),
        { id: 'sideitem_progress', label: 'menuProgress', href: '#progress' },
        { id: 'sideitem_advanced-flashcards', label: 'advancedFlashCardsTitle', href: '#flashcards/advanced' },
        { id: 'sideitem_road', label: 'roadModeTitle', href: '#road' },
        { id: 'sideitem_about', label: 'about', href: `#page/${CONST.INFO_PAGE}` },
        { id: 'sideitem_config', label: 'settings', href: '#config' },
        { id: 'sideitem_faq', label: 'contactButton', href: `#page/${CONST.HELP_OVERVIEW_PAGE}` },
      ];
      draw();
    });
  },
};
