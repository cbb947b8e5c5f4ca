import '../../../style/explore.css';
import { ExploreView } from '../../views/explore/ExploreView';
import { SearchView } from '../../views/explore/SearchView';
import { AppView } from '../../views/shell/AppView';
import type { Handlers } from '../families';
import { panelOfLevel } from '../routes';

function explore(level?: string, categoryParentId?: string, indexMin?: string, indexMax?: string): void {
  // Cards are chosen here: the kept stack would not have them.
  AppView.reloadPage('learningStack');
  const place = { level, categoryParentId, indexMin, indexMax };
  // On the way back, the list that is kept on the panel may be that of another category.
  AppView.open(ExploreView.on(panelOfLevel(level), place), { isConsiderOptions: true, viewOptions: place });
}

function search(): void {
  AppView.reloadPage('search');
  const view = new SearchView({});
  AppView.open(view);
  view.focusField();
}

export const handlers: Handlers<'explore'> = { explore, search };
