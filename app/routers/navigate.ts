import { hashHistory } from '../platform/hashHistory';
import { panels } from '../platform/panels';
import { AppView, type NextTransition } from '../views/shell/AppView';
import { routeText } from './routes';

/**
 * Opens an address, and says how its page comes. The page manager learns that only if the navigation takes place:
 * one that the learner refuses must not decide how a later one runs.
 */
export function navigate(address: string, transition: NextTransition, { replace = false } = {}): void {
  // Back is not to lead to a screen that never came, but still to one that the learner had stepped back to.
  const isLeftUnseen = panels.isAwaited() && hashHistory.isLedByApp();
  hashHistory.navigate(routeText(address), {
    replace: replace || isLeftUnseen,
    beforeRoute: () => Object.assign(AppView.nextTransition, transition),
  });
}
