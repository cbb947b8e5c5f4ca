/*
 * Gathers the learner's name, address, languages and learning figures into the parameters that
 * both the preview and the delivery of the certificate send. Stored variables and database
 * statistics are read anew on each call.
 */
import { clock } from '../../../platform/clock';
import { CONST } from '../../../utils/constants/Constants';
import { DBDAOStats } from '../../../utils/database/DBDAOStats';
import { Localization } from '../../../utils/localization/Localization';
import { get_UserEmail } from '../../../utils/placeholders/dynstr/account';
import { getOriginalLongLanguageNameWithTypeVersion } from '../../../utils/placeholders/dynstr/languages';
import { upperFirst } from '../../../utils/placeholders/dynstr/upperFirst';
import { CachedVariable } from '../../../utils/variables/CachedVariable';

/**
 * A variable that is missing or not a number counts as 0, which lets callers put a fallback after
 * it.
 */
const figure = (variable: string) => Number(CachedVariable.get(variable)) || 0;

/** What the server makes a certificate of, as it is now. */
export async function certificateFields(): Promise<URLSearchParams> {
  // Read once and used twice: the app time sent is never below the review time. With 600 reviewed
  // and 400 stored, both are 600.
  const reviewSeconds = await DBDAOStats.get_totalReviewTime();
  const fields = {
    name: CachedVariable.get(CONST.VARIABLE.FULL_NAME) ?? '',
    email_address: get_UserEmail(),
    original: upperFirst(getOriginalLongLanguageNameWithTypeVersion()) || Localization.getGeneralAppVersion(),
    translation: Localization.getLoadedTranslationLang(),
    cards_known: await DBDAOStats.get_nbCardKnown(),
    cards_memorized: await DBDAOStats.get_nbCardMature(),
    since: figure(CONST.FIRST_RUN_TIME_VARIABLE) || clock.now(),
    app_time: Math.max(reviewSeconds, figure(CONST.TOTAL_APP_TIME_VARIABLE)),
    review_time: reviewSeconds,
    app_usages: figure(CONST.TOTAL_APP_USAGES_VARIABLE),
  };
  // Encodes the values, so a name with spaces or an ampersand stays one parameter.
  return new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, `${value}`]));
}
