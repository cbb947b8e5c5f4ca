import { render } from 'lit-html';
import { navFooterTemplate } from '../../../templates/shell/navFooterTemplate';
import { AppView } from './AppView';
import { learnEntry, type MenuEntry, onMenuChange } from './menus';

let currentTab: string | undefined = 'navbar_index';
let entries: MenuEntry[] = [];

const draw = () => render(navFooterTemplate(entries, currentTab), document.getElementById('mainFooter')!);

/** The five tabs at the foot of the screen. */
export const NavFooterView = {
  init(): void {
    AppView.on('viewShown', ({ el }) => {
      currentTab = el.dataset.tab;
      draw();
    });
    onMenuChange((nbToReview) => {
      entries = [
        { id: 'navbar_index', label: 'menuHome', href: '#index' },
        learnEntry('navbar_learn', nbToReview),
        { id: 'navbar_explore', label: 'menuExplore', href: '#explore' },
        { id: 'navbar_progress', label: 'menuProgress', href: '#progress' },
        { id: 'navbar_dashboard', label: 'moreCards', href: '#dashboard' },
      ];
      draw();
    });
  },
};
