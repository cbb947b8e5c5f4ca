import '../../../style/page.css';
import { PageView } from '../../views/page/PageView';
import { AppView } from '../../views/shell/AppView';
import type { Handlers } from '../families';
import { navigate } from '../navigate';

/** Cards change their state on the page too, so lists are built anew after it. */
function page(pageId = ''): void {
  AppView.reloadPage('explore');
  AppView.reloadPage('page');
  const view = new PageView({ pageId });
  view.once('changePage', ({ href }) => navigate(href, { reload: true }, { replace: true }));
  AppView.open(view);
}

export const handlers: Handlers<'page'> = { page };
