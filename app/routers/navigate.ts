import { hashHistory } from '../platform/hashHistory';
import { AppView, type NextTransition } from '../views/shell/AppView';
import { routeText } from './routes';

/**
 * Opens an address, and says how its page comes. The page manager learns that only if the navigation takes place:
 * one that the learner refuses must not decide how a later one runs.
 */
export function navigate(address: string, transition: NextTransition, { replace = false } = {}): void {
  hashHistory.navigate(routeText(address), { replace, beforeRoute: () => Object.assign(AppView.nextTransition, transition) });
}
