import { clock } from '../../platform/clock';
import { Logger } from '../../utils/base/Logger';
import { CONST } from '../../utils/constants/Constants';
import { DBDAO } from '../../utils/database/DBDAO';
import { DBDAOStats } from '../../utils/database/DBDAOStats';
import { DynValues } from '../../utils/database/DynValues';
import { Device } from '../../utils/device/Device';
import { Session } from '../../utils/learning/Session';
import { BackgroundSynchronizer } from '../../utils/sync/BackgroundSynchronizer';
import { DBSync } from '../../utils/sync/DBSync';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { wizardShown } from '../../utils/variables/wizardShown';
import { planReminders } from '../commons/planReminders';
import { type Bonus, unlockBonus } from './bonus';
import { submitScores } from './scores';

const { STAT_NUM_CARDS_KNOWN: KNOWN, STAT_NUM_CARDS_MEMORIZED: MATURE } = CONST.NAMED_STATS;
const PERIODIC_SYNC = CONST.SYNC_PERIODICALLY_ENABLED_VARIABLE.NAME;

/** So many known cards are worth a sync from time to time. */
const worthSyncing = () => (Device.isNativeShell ? 50 : 6);

/** Until the learner has chosen, in one way or the other. */
async function enablePeriodicSync(known: number): Promise<void> {
  if (CachedVariable.get(PERIODIC_SYNC) === undefined && known >= worthSyncing()) await CachedVariable.set(PERIODIC_SYNC, true);
}

/** What fails keeps nothing else from being done, and the learner from nothing. */
const attempt = <Answer>(step: () => Promise<Answer>): Promise<Answer | undefined> =>
  step().catch((error) => {
    Logger.error(`The session did not end as it should: ${error}`);
    return undefined;
  });

/** Everything that the end of a session brings about. Answers the bonus that the learner has earned, if there is one. */
export async function endSession(isReview: boolean): Promise<Bonus | undefined> {
  const known = await DBDAOStats.get_nbCardKnown();
  const mature = await DBDAOStats.get_nbCardMature();
  await attempt(() => CachedVariable.set(CONST.VARIABLE_COMPLETED_DAILY_STREAK, clock.now()));
  // The streak counts today by these rows: read it later. A count that failed is 0, and must not take the place of today's.
  if (known) await attempt(() => DBDAO.addUserStats({ [MATURE]: mature, [KNOWN]: known }));
  await attempt(() => Session.saveStatReviewTime());
  await attempt(() => enablePeriodicSync(known));
  // In a browser the wizard is only an offer. Who has learned without it is no newcomer any more.
  if (Device.isWeb && !Device.isWebPlatform) await attempt(wizardShown.set);
  const bonus = await attempt(() => (isReview ? unlockBonus('mature', mature) : unlockBonus('mem', known)));
  // The streak has changed since the last answer, and the reminders with it.
  DynValues.invalidateNumberOfCardsKnown();
  await attempt(() => DynValues.refreshValues());
  // Both may ask the learner something: the results do not wait for the answer.
  void attempt(() => submitScores(isReview, known, mature));
  void attempt(() => planReminders(known > 0));
  // A sync that runs has left without these figures.
  void DBSync.whenFree().then(BackgroundSynchronizer.forceBackgroundSync);
  return bonus;
}
