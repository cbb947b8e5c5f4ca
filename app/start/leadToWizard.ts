import { hashHistory } from '../platform/hashHistory';
import { AccountSetupBaseMixin } from '../utils/account/AccountSetupBaseMixin';
import { ZORV } from '../utils/base/ZORV';
import { CONST } from '../utils/constants/Constants';
import { DBDAOStats } from '../utils/database/DBDAOStats';
import { LocalParams } from '../utils/device/LocalParams';
import { Localization } from '../utils/localization/Localization';
import { DynSTR } from '../utils/placeholders/DynSTR';
import { DBSync, type SyncOutcome } from '../utils/sync/DBSync';
import { CachedVariable } from '../utils/variables/CachedVariable';
import { wizardShown } from '../utils/variables/wizardShown';

const FIRST_STEP = 'startwizard/after/0';
const ACCOUNT_STEP = 'startwizard/after/59';

const isInWizard = () => hashHistory.route().includes('startwizard');

/** In the companion site's frame, newcomers go to the start wizard, and learners of a client's edition to its account step. */
export async function leadToWizard(): Promise<void> {
  const { B2B, VALID_EMAIL_DOMAINS } = Localization.LOCALIZED;
  if (!B2B) return waitForSync();
  await ZORV.course.when();
  if (!wizardShown.get()) await leadNewcomer();
  else if (VALID_EMAIL_DOMAINS.length > 0 && !isInWizard() && !(await hasValidAccount())) ZORV.trigger('gotoURL', ACCOUNT_STEP);
}

/** The frame starts empty: only a sync that succeeded tells a newcomer from a learner of years. */
function waitForSync(): void {
  DBSync.off('endSync', afterSync);
  DBSync.on('endSync', afterSync);
}

function afterSync(outcome: SyncOutcome): void {
  if (outcome !== 'synced') return;
  DBSync.off('endSync', afterSync);
  if (!wizardShown.get()) void leadNewcomer();
}

/** Counted anew, since a kept count may be older than the sync. Who is in the wizard already keeps the step. */
async function leadNewcomer(): Promise<void> {
  if ((await DBDAOStats.get_nbCardKnown()) === 0 && !isInWizard()) ZORV.trigger('gotoURL', FIRST_STEP);
}

async function hasValidAccount(): Promise<boolean> {
  const email = CachedVariable.get(CONST.VARIABLE.USER_EMAIL);
  if (!email || !(await DynSTR.get_UserPassword())) return false;
  if (!Localization.LOCALIZED.IS_EMAIL_VERIFICATION_MANDATORY || LocalParams.getParam(CONST.PARAM_USER_EMAIL_VERIFIED)) return true;
  return AccountSetupBaseMixin.isEmailVerified(`${email}`).catch(() => false);
}
