import { Logger } from '../base/Logger';
import { Util } from '../base/Util';
import { CONST } from '../constants/Constants';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { Analytics } from '../native/Analytics';
import { DynSTR } from '../placeholders/DynSTR';
import { upperFirst } from '../placeholders/dynstr/upperFirst';
import { CachedVariable } from '../variables/CachedVariable';
import { VariableScope } from '../variables/VariableScope';
import { accountServer, RequestError } from './accountServer';

const { FIRST_NAME } = CONST.VARIABLE;

export type Subscription = 'subscribed' | 'listedAlready' | 'failed';

/** Neither rejects. */
export const newsletter = {
  async subscribeML(address: string, firstName = ''): Promise<Subscription> {
    const email = address.toLowerCase();
    const member = { email_address: email, double_optin: false, send_welcome: true, status: 'subscribed' };
    try {
      await post('subscribeNewsletter', { subscriptionParams: JSON.stringify({ ...member, merge_fields: mergeFields(email, firstName) }) });
    } catch (error) {
      return isListedAlready(error, email) ? 'listedAlready' : 'failed';
    }
    await remember(email, firstName).catch((error) => Logger.error(`The subscriber was not remembered: ${error}`));
    Analytics.trackEvent('marketing', 'subscribeML', 'sent', 1);
    return 'subscribed';
  },

  /** For a learner who has just signed in, and may be on the list from elsewhere. */
  async subscribeOrUpdate(email: string, firstName = ''): Promise<void> {
    if ((await newsletter.subscribeML(email, firstName)) !== 'listedAlready') return;
    await post('updateNewsletterMemberInfo', { email_address: email, merge_fields: JSON.stringify(mergeFields(email, firstName)) }).then(
      () => Analytics.trackEvent('marketing', 'updateInfoML', 'sent', 1),
      () => {},
    );
  },
};

const post = (name: string, fields: Record<string, string>) =>
  accountServer.post(name, { listId: Util.customTrim(STR.idMailingList, '<p>|</p>'), ...fields }, CONST.zorvUtilsBaseURL);

const mergeFields = (email: string, firstName: string) => ({
  EMAIL: email,
  TYPE: `${DynSTR.get_translationLngCode()}-${DynSTR._getOriginalPlusVersion()}-PAID ${DynSTR.get_DevicePlatform()} User`,
  FNAME: firstName,
  LANGUAGES: Localization.LOCALIZED.LANGUAGE_ORIGINAL === 'pt' ? STR.newsletterName_pt : upperFirst(DynSTR.getOriginalLongLanguageName()),
});

function isListedAlready(error: unknown, email: string): boolean {
  try {
    return error instanceof RequestError && error.status === 400 && JSON.parse(error.answer).detail.includes(email);
  } catch {
    return false;
  }
}

/** The address of an account stays: the sync goes by it. */
async function remember(email: string, firstName: string): Promise<void> {
  if (!DynSTR.get_UserEmail()) await DynSTR.set_UserEmail(email);
  if (firstName) await CachedVariable.set(FIRST_NAME, firstName, VariableScope.USER_SCOPE);
}
