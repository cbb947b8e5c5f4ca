import { statusOf, TOO_MANY_REQUESTS } from '../../utils/account/accountServer';
import type { DialogText } from '../../utils/base/DialogParams';
import { STR } from '../../utils/localization/STR';

const UNPROCESSABLE = 422;

/** What the account form shows in one of its error lines. */
export type Refusal = {
  text: DialogText;
  /** The field that is wrong, or the provider under whose button the text stands. */
  about?: 'email' | 'password' | 'apple';
  /** A link to the login form follows the text. */
  showLogin?: boolean;
};

/** For a request that failed. */
export function failureText(error: unknown, otherwise = STR.accountError): string {
  if (statusOf(error) === TOO_MANY_REQUESTS) return STR.accountTooManyAttempts;
  return statusOf(error) === UNPROCESSABLE ? STR.accountNotAccepted : otherwise;
}
