import { noAccountTemplate } from '../../../templates/account/noAccountTemplate';
import { AccountManager } from '../../utils/account/AccountManager';
import { AccountSetupBaseMixin } from '../../utils/account/AccountSetupBaseMixin';
import { RequestError, statusOf } from '../../utils/account/accountServer';
import { FacebookAccount } from '../../utils/account/FacebookAccount';
import { type Account, storeAccount } from '../../utils/account/storeAccount';
import { trackNewAccount } from '../../utils/account/trackNewAccount';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import type { LoadingState } from './LoadingState';
import type { Refusal } from './Refusal';
import { verifyAddress } from './verifyAddress';

// The ways to an account by a typed password. Each rejects when the server fails.

const ADDRESS_TAKEN = 400;
const UNAUTHORISED = 401;

export type Accepted = Account & { isNewAccount: boolean };

/** An unknown address can become a new account. Answers nothing when the learner declines that. */
export async function linkAccount(typed: Account, loading: LoadingState): Promise<Accepted | Refusal | undefined> {
  const refused = await checkCredentials(typed);
  if (!refused) return { ...typed, isNewAccount: false };
  if (refused.answer !== 'ERROR_ACCOUNT_DOES_NOT_EXIST')
    return { text: (await AccountManager.isAccountSecured(typed.email)) ? STR.wrongPassword : STR.accountHasNoPassword, about: 'password' };

  const question = { message: noAccountTemplate(typed.email), btnOK: STR.createNewAccountAction, btnNO: STR.Cancel };
  if ((await loading.ask(question)) !== 'ok') return undefined;
  loading.set();
  return create(typed);
}

/** For an address that has an account, the right password makes it a login. */
export async function createAccount(typed: Account): Promise<Accepted | Refusal> {
  try {
    return await create(typed);
  } catch (error) {
    if (statusOf(error) !== ADDRESS_TAKEN) throw error;
  }
  return (await checkCredentials(typed)) ? { text: STR.accountExists, showLogin: true } : { ...typed, isNewAccount: false };
}

/** Stores the account, after a verification where the edition wants one. Answers false when the learner gives that up. */
export async function completeSignIn(account: Account, loading: LoadingState): Promise<boolean> {
  const mustVerify = Localization.LOCALIZED.IS_EMAIL_VERIFICATION_MANDATORY || Localization.findHostedEdition(account.email);
  if (mustVerify && !(await verifyAddress(account.email, loading))) return false;
  await storeAccount(account);
  void FacebookAccount.enableAutoLogsAppEvents();
  return true;
}

async function create(typed: Account): Promise<Accepted> {
  const uid = await AccountSetupBaseMixin.createAccountOnServer(typed.email, typed.password);
  void trackNewAccount(typed.email);
  return { ...typed, uid, isNewAccount: true };
}

/** Answers the server's refusal, if it refuses. */
const checkCredentials = ({ email, password }: Account): Promise<RequestError | void> =>
  AccountSetupBaseMixin.verifyCredentials(email, password).catch((error) => {
    if (error instanceof RequestError && error.status === UNAUTHORISED) return error;
    throw error;
  });
