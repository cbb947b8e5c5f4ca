import { hashHistory } from '../../platform/hashHistory';
import { DBDAOStats } from '../../utils/database/DBDAOStats';
import { AppView } from '../shell/AppView';

let stop: (() => void) | undefined;

/** The day's known cards decide the streak. They are counted once the learner turns from learning to something else, at whatever step. */
export function countCardsWhenLeaving(): void {
  stop ??= AppView.on('viewShown', () => {
    if (hashHistory.route().includes('learn')) return;
    stop?.();
    stop = undefined;
    void DBDAOStats.saveCardsUserStats();
  });
}
