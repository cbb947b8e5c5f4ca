import { render } from 'lit-html';
import { sideMenuTemplate } from '../../../templates/shell/sideMenuTemplate';
import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { ZorvwebUtils } from '../../utils/social/ZorvwebUtils';
import { AppView } from './AppView';
import { offersCourseChoice } from './courseChoice';
import { FAQView } from './help/FAQView';
import { learnEntry, type MenuEntry, onMenuChange } from './menus';

let entries: MenuEntry[] = [];

/** All pages, beside the panel on wide screens. */
export const SideMenu = {
  init(): void {
    AppView.on('viewShown', draw);
    onMenuChange((nbToReview) => {
      entries = [learnEntry('sideitem_learn', nbToReview), ...pageEntries()];
      draw();
      void addCompanionEntry();
    });
  },
};

function draw(): void {
  if (!entries.length) return;
  const menu = document.getElementById('sideMenu')!;
  menu.setAttribute('aria-label', STR.sideMenuName);
  const isHome = AppView.currentView?.el.id === 'index';
  const showHomeLink = !isHome && !Device.isAndroid;
  render(sideMenuTemplate({ entries, current: currentEntry(), showHomeLink, showLanguageSelection: isHome && offersCourseChoice() }), menu);
}

/** The entry that the panel names; a content page is marked by its own address. */
function currentEntry(): MenuEntry | undefined {
  const view = AppView.currentView;
  if (view && 'pageId' in view.options) {
    const address = `#page/${view.options.pageId}`;
    return entries.find(({ href }) => href === address);
  }
  return entries.find(({ id }) => id === view?.el.dataset.sideitem);
}

const pageEntries = (): MenuEntry[] => [
  { id: 'sideitem_explore', label: 'menuExplore', href: '#explore' },
  { id: 'sideitem_search', label: 'Search', href: '#search' },
  ...(Localization.LOCALIZED.EXCLUDE_DIALOGS ? [] : [dialogEntry()]),
  { id: 'sideitem_progress', label: 'menuProgress', href: '#progress' },
  { id: 'sideitem_advanced-flashcards', label: 'advancedFlashCardsTitle', href: '#flashcards/advanced' },
  { id: 'sideitem_road', label: 'roadModeTitle', href: '#road' },
  { id: 'sideitem_about', label: 'about', href: `#page/${CONST.INFO_PAGE}` },
  { id: 'sideitem_config', label: 'settings', href: '#config' },
  { id: 'sideitem_faq', label: 'contactButton', href: '#', onTap: FAQView.openHome },
];

function dialogEntry(): MenuEntry {
  const exam = Localization.getExamApp();
  return exam
    ? { id: 'sideitem_dialog', label: 'menuExams', href: CONST.EXAMS_HELP_INDEX[exam] }
    : { id: 'sideitem_dialog', label: 'menuDialog', href: '#dialog' };
}

/** For a learner who is signed in to the companion site. Protected storage takes a moment to tell. */
async function addCompanionEntry(): Promise<void> {
  if (!Device.isNativeShell || !Device.isOnline()) return;
  const menu = entries;
  if (!(await ZorvwebUtils.getToken())) return;
  menu.push({ id: 'sideitem_zorvweb', label: 'premiumCourses', href: '#zorvweb' });
  draw();
}
