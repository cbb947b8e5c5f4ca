import { AppView } from '../views/AppView';
import { IndexView } from '../views/IndexView';
import type { HandlerName } from './routes';

type Handler = (...args: (string | undefined)[]) => void;

/** Opens the screen of each route. A route without a handler shows that its screen is not there yet. */
export const handlers: Partial<Record<HandlerName, Handler>> = {
  index: () => AppView.open(new IndexView({})),
};
