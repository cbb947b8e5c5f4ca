import { UI } from '../base/UI';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';

/**
 * How a visit to the account screen ended.
 * "signedIn": the account is set, and the one sync that follows is up to whoever waited.
 * "synced": the account is set, and the screen has run that sync and told of a failure.
 * "left": the learner has gone elsewhere, or another wait has begun.
 */
export type AccountVisit = 'signedIn' | 'synced' | 'skipped' | 'left';

const isWithinVisit = (route: string) => route.startsWith('accountSetup/') || route === `page/${CONST.HELP_ACCOUNT_PAGE}`;

let end: ((how: AccountVisit) => void) | undefined;

/** The one wait for the account screen. Whoever waits also leads the learner on from there. */
export const accountWait = {
  isOpen: (): boolean => end !== undefined,

  /** Opens the screen at this route. */
  open(route: string): Promise<AccountVisit> {
    end?.('left');
    return new Promise((resolve) => {
      const stops = [
        ZORV.on('finished', (payload) => end?.(payload?.just_navigate ? 'synced' : 'signedIn')),
        ZORV.on('skip', () => end?.('skipped')),
        UI.on('route', (next) => isWithinVisit(next) || end?.('left')),
      ];
      end = (how) => {
        for (const stop of stops) stop();
        end = undefined;
        resolve(how);
      };
      ZORV.trigger('gotoURL', route);
    });
  },
};
