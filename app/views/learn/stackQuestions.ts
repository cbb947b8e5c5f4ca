import { laterLevelTemplate } from '../../../templates/learn/laterLevelTemplate';
import { Cards } from '../../models/Cards';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { DBDAO } from '../../utils/database/DBDAO';
import { DynValues } from '../../utils/database/DynValues';
import { STR } from '../../utils/localization/STR';
import { AppView } from '../shell/AppView';
import { DialogBox } from '../shell/DialogBox';

const yesOrNo = () => ({ btnOK: STR.Yes, btnNO: STR.No });

/** When more cards are due than a review takes. Answers whether the learner goes to review them. */
export async function offerReview(): Promise<boolean> {
  if ((await DialogBox.show({ message: STR.askToReviewDialogMsg, ...yesOrNo(), canDiscard: true })) !== 'ok') return false;
  await DynValues.resetReviewLimit();
  ZORV.trigger('gotoURL', 'learn/review');
  return true;
}

/** When the learner knows all cards of a lesson. */
export async function offerOtherCards(): Promise<void> {
  if ((await DialogBox.show({ message: STR.alreadyLearnedAllCards, ...yesOrNo() })) === 'ok') ZORV.trigger('gotoURL', 'learn/stack/none');
}

/** When cards that the learner chose before fill the stack, so that a new level does not show. */
export async function showWarningChangeLevelNoEffect(): Promise<void> {
  const count = await Cards.numberOfCardsScheduledForLearning();
  const category = await DBDAO.getCategoryFromId(CONST.CATEGORY_CARD_SCHEDULED_TO_LEARN);
  const follow = () => {
    AppView.reloadPage('explore');
    DialogBox.hide();
  };
  await DialogBox.show({ message: laterLevelTemplate(count, category?.name, follow) });
}
