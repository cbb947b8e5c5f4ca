import { DBDAOStats } from '../../utils/database/DBDAOStats';
import { LocalParams } from '../../utils/device/LocalParams';
import { Statistics } from '../../utils/learning/Statistics';
import { STR } from '../../utils/localization/STR';
import { DAOProxy } from '../../utils/placeholders/DAOProxy';

export type ProgressTexts = { messageHtml: string; moreInfoHtml: string };

/** A smaller number of cards in three months would not spur anybody on. */
const LEAST_PROJECTION = 100;
const REMOVE_30_DAYS = 'remove30DaysReference';

/** What the progress screen says, and what its sheet adds. */
export async function progressTexts(): Promise<ProgressTexts> {
  const isActive = (await DBDAOStats.get_nbCardToReview()) > 0 || (await Statistics.getWeeklyNumberOfCardsLearned()) > 0;
  const isPromising = (await DAOProxy.get_nbCardKnownIn3Months()) >= LEAST_PROJECTION;
  const message = (isActive ? STR.msgStatTeacher1 : STR.messageHomeNoReview) + (isPromising ? STR.msgStatTeacher2 : '');
  return { messageHtml: await DAOProxy.replaceHTMLByValuePromise(message), moreInfoHtml: await moreInfo() };
}

/** The text ends with a remark, in brackets, that its averages are of the last 30 days. Filling it shows whether they are. */
async function moreInfo(): Promise<string> {
  // The scores at the end of a session count the same average, some time earlier.
  LocalParams.removeParam(REMOVE_30_DAYS);
  const textHtml = await DAOProxy.replaceHTMLByValuePromise(STR.msgStatMore);
  if (!LocalParams.getParam(REMOVE_30_DAYS)) return textHtml;
  LocalParams.removeParam(REMOVE_30_DAYS);
  return textHtml.replace(/\([^(]*$/, '');
}
