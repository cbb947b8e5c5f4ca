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
let hasCompanion = false;

const companionEntry: MenuEntry = { id: 'sideitem_zorvweb', label: 'premiumCourses', href: '#zorvweb' };
const shownEntries = () => (hasCompanion ? [...entries, companionEntry] : entries);

/** All pages, beside the panel on wide screens. */
export const SideMenu = {
  init(): void {
    AppView.on('viewShown', draw);
    AppView.on('viewShown', followCompanionToken);
    onMenuChange((nbToReview) => {
      entries = [learnEntry('sideitem_learn', nbToReview), ...pageEntries()];
      draw();
      void followCompanionToken();
    });
  },
};

function draw(): void {
  if (!entries.length) return;
  const menu = document.getElementById('sideMenu')!;
  menu.setAttribute('aria-label', STR.sideMenuName);
  const isHome = AppView.currentView?.el.id === 'index';
  const showHomeLink = !isHome && !Device.isAndroid;
  const showLanguageSelection = isHome && offersCourseChoice();
  render(sideMenuTemplate({ entries: shownEntries(), current: currentEntry(), showHomeLink, showLanguageSelection }), menu);
}

/** The entry that the panel names; a content page is marked by its own address. */
function currentEntry(): MenuEntry | undefined {
  const view = AppView.currentView;
  if (view && 'pageId' in view.options) {
    const address = `#page/${view.options.pageId}`;
    return entries.find(({ href }) => href === address);
  }
  return shownEntries().find(({ id }) => id === view?.el.dataset.sideitem);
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

/** The token comes with a visit to the companion site and goes with the account. Protected storage takes a moment to tell. */
async function followCompanionToken(): Promise<void> {
  const hasEntry = await ZorvwebUtils.hasMenuEntry();
  if (hasEntry === hasCompanion) return;
  hasCompanion = hasEntry;
  draw();
}
