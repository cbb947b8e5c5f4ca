import { User } from '../../models/User';
import { Util } from '../base/Util';
import { CONST } from '../constants/Constants';
import { DBDAOStats } from '../database/DBDAOStats';
import { Device } from '../device/Device';
import { DynSTR } from '../placeholders/DynSTR';
import { DBSync } from '../sync/DBSync';

type Options = {
  /** Leaves beginners alone. */
  onlyAfterAWhile?: boolean;
  /** The account page offers to go on without an account. */
  canSkip?: boolean;
};

/** Stands before everything that needs the learner's account. */
export const AccountManager = {
  /**
   * Opens the account page. Answers whether the action is still to be done afterwards: not when the learner skipped the page.
   * No one is asked for an account while this is missing.
   */
  askForAccount: undefined as ((canSkip: boolean) => Promise<boolean>) | undefined,

  /**
   * Answers whether to go on with an action that needs an account, once the learner has been asked for one if that is due.
   * Offline the action goes on too: it knows best what it can do.
   */
  async doWithAccount({ onlyAfterAWhile = false, canSkip = false }: Options = {}): Promise<boolean> {
    if (!Device.isOnline() || (await hasAccount())) return true;
    const { askForAccount } = AccountManager;
    if (!askForAccount || (onlyAfterAWhile && (await isBeginner()))) return false;
    return askForAccount(canSkip);
  },

  /** At the end of a session. The sync goes on by itself, and so can the learner. */
  async syncWithAccount(canSkip = false): Promise<void> {
    if (Device.isOnline() && (await AccountManager.doWithAccount({ onlyAfterAWhile: true, canSkip }))) void DBSync.syncNow();
  },
};

/** Whether this device has all that it takes to sign in. */
const hasAccount = async (): Promise<boolean> => Util.isValidEmail(DynSTR.get_UserEmail()) && (await User.isSyncSetup());

const isBeginner = async (): Promise<boolean> => (await DBDAOStats.get_nbCardKnown()) < CONST.ACCOUNT.FORCE_CREATION_AFTER_LEARNING_COUNT;
