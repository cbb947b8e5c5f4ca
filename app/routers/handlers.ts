import { IndexView } from '../views/home/IndexView';
import { PageView } from '../views/page/PageView';
import { AppView } from '../views/shell/AppView';
import { flashcard, learn, learningstack, learnStepsWithIgnoreList } from './learningPath';
import { navigate } from './navigate';
import type { HandlerName } from './routes';

type Handler = (...args: (string | undefined)[]) => void;

/** Cards change their state on the page too, so lists are built anew after it. */
function page(pageId = ''): void {
  AppView.reloadPage('explore');
  AppView.reloadPage('page');
  const view = new PageView({ pageId });
  view.once('changePage', ({ href }) => navigate(href, { reload: true }, { replace: true }));
  AppView.open(view);
}

/** Opens the screen of each route. A route without a handler shows that its screen is not there yet. */
export const handlers: Partial<Record<HandlerName, Handler>> = {
  index: () => AppView.open(new IndexView({})),
  page,
  learningstack,
  learnStepsWithIgnoreList,
  learn,
  flashcard,
};
