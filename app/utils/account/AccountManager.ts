import { User } from '../../models/User';
import { hashHistory } from '../../platform/hashHistory';
import { UI } from '../base/UI';
import { Util } from '../base/Util';
import { CONST } from '../constants/Constants';
import { DBDAOStats } from '../database/DBDAOStats';
import { Device } from '../device/Device';
import { Session } from '../learning/Session';
import { STR } from '../localization/STR';
import { DynSTR } from '../placeholders/DynSTR';
import { DBSync } from '../sync/DBSync';
import { accountServer } from './accountServer';
import { type AccountVisit, accountWait } from './accountWait';

type Options = {
  /** Leaves beginners alone. */
  onlyAfterAWhile?: boolean;
  /** The account screen offers to go on without an account. */
  canSkip?: boolean;
};

/** Without a visit to the account screen: "ready" with an account or offline, "notAsked" for a beginner without one. */
export type AccountAnswer = AccountVisit | 'ready' | 'notAsked';

/** Stands before everything that needs the learner's account. */
export const AccountManager = {
  /** Opens the login form, whether or not there is an account. Unless the answer is "left", the caller leads on from there. */
  askForAccount: (canSkip = false): Promise<AccountVisit> => accountWait.open(`accountSetup/link${canSkip ? '/canSkip' : ''}`),

  /** Asks for an account if that is due. Offline nobody is asked: the action knows best what it can do. */
  async doWithAccount({ onlyAfterAWhile = false, canSkip = false }: Options = {}): Promise<AccountAnswer> {
    if (!Device.isOnline() || (await hasAccount())) return 'ready';
    if (onlyAfterAWhile && (await isBeginner())) return 'notAsked';
    return AccountManager.askForAccount(canSkip);
  },

  /** At the end of a session. The sync goes on by itself. Answers whether to go on: not when the learner has gone elsewhere. */
  async syncWithAccount(canSkip = false): Promise<boolean> {
    if (!Device.isOnline()) return true;
    const answer = await AccountManager.doWithAccount({ onlyAfterAWhile: true, canSkip });
    if (answer === 'ready' || answer === 'signedIn') void DBSync.syncNow();
    return answer !== 'left';
  },

  isAccountExists: async (account: string): Promise<boolean> => (await accountServer.get('accountExists', { account })) === 'YES',

  /** Whether the account has a typed password. */
  isAccountSecured: async (account: string): Promise<boolean> => (await accountServer.get('accountSecured', { account })) === 'YES',

  removePassword: (): Promise<void> => DynSTR.set_UserPassword(''),

  /** Follows "credentialRefused" of `ZORV`. */
  showPasswordChangedPopup: (): void => askToLogInAgain(STR.syncFailWrongPasswordTitle),

  /** An account without a credential: a refused one is gone, and so is a browser's password at a reload before the first sync. */
  async isSignedOut(): Promise<boolean> {
    if (Device.isWebPlatform || !DynSTR.hasSignedIn()) return false;
    // A phone whose keystore does not answer may still have one.
    return !(await User.isSyncSetup().catch(() => true));
  },

  /** At the start, since no sync without a credential would tell. */
  async remindWhenSignedOut(): Promise<void> {
    if (await AccountManager.isSignedOut()) askToLogInAgain(STR.signedOutTitle);
  },

  getAuthMethod: () => DynSTR.get_AuthMethod(),
};

/** Whether this device has all that it takes to sign in. */
const hasAccount = async (): Promise<boolean> => Util.isValidEmail(DynSTR.get_UserEmail()) && (await User.isSyncSetup());

const isBeginner = async (): Promise<boolean> => (await DBDAOStats.get_nbCardKnown()) < CONST.ACCOUNT.FORCE_CREATION_AFTER_LEARNING_COUNT;

/** The notice goes when the learner comes to the form, in whichever way. */
function askToLogInAgain(title: string): void {
  if (Session.isLoggingIn) return;
  UI.notice.showFirst({
    title,
    message: STR.syncFailWrongPasswordDescription,
    buttons: [{ label: STR.goToAccountSettingsPage, onTap: () => void logInAgain() }],
  });
  const stop = UI.on('route', () => {
    if (!Session.isLoggingIn) return;
    stop();
    UI.notice.hideFirst();
  });
}

async function logInAgain(): Promise<void> {
  const visit = await AccountManager.askForAccount();
  if (visit === 'left') return;
  if (visit === 'signedIn') void DBSync.syncNow();
  hashHistory.back();
}
