import '../../../style/page.css';
import { DynPageView } from '../../views/page/DynPageView';
import { LiveContentView } from '../../views/page/LiveContentView';
import { PageView } from '../../views/page/PageView';
import { AppView } from '../../views/shell/AppView';
import type { AnyView, ShowOptions } from '../../views/shell/View';
import type { Handlers } from '../families';
import { navigate } from '../navigate';

/** A text is never shown as it was kept. */
function open(view: AnyView, options?: ShowOptions): void {
  AppView.reloadPage(view.el.id);
  AppView.open(view, options);
}

function page(pageId = ''): void {
  const view = new PageView({ pageId });
  view.once('changePage', ({ href }) => navigate(href, { reload: true }, { replace: true }));
  open(view);
}

function dynPage(url = ''): void {
  if (/^\d+$/.test(url)) handOver(`page/${url}`);
  else if (url === 'index') handOver(url);
  else open(new DynPageView({ url }));
}

/** In place of the present address: going back to that would only lead here again. */
function handOver(route: string): void {
  // The screen on show has agreed to the first address.
  AppView.leaveWithoutAsking();
  navigate(route, { direction: 'forward' }, { replace: true });
}

export const handlers: Handlers<'page'> = {
  page,
  dynPage,
  liveContent: () => open(new LiveContentView({}), { confirmBeforeQuit: true }),
};
