import type { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { Logger } from '../../utils/base/Logger';
import { Util } from '../../utils/base/Util';
import { CONST } from '../../utils/constants/Constants';
import type { CardState } from '../../utils/constants/cards';
import { LocalParams } from '../../utils/device/LocalParams';
import { Localization } from '../../utils/localization/Localization';
import type { LearnPage } from '../../utils/placeholders/DAOProxy';
import type { LearningStackOptions } from './LearningStackView';

const { FETCH_CARDS_TO_LEARN, FETCH_CARDS_TO_LEARN_FROM_CATEGORY } = CONST.FETCH_MODES;

/** How many cards are offered at first, and how many more each time. */
const INCREMENT = 5;

/** Fills the stack with what the address asks for. Undefined when that is not known. */
export function loadStack(stack: Cards, { mode, id, initiator }: LearningStackOptions): Promise<void> | undefined {
  if (mode === FETCH_CARDS_TO_LEARN) return stack.fetch('cardsToLearn', { nbCardsToLearn: INCREMENT });
  if (mode === FETCH_CARDS_TO_LEARN_FROM_CATEGORY) return stack.fetch('cardsToLearnFromCategory', { categoryParentId: id });
  const lesson = readLesson(initiator);
  return lesson && stack.fetch('cardsToLearnFromPage', { listOfCardIds: lesson.listOfIds, listOfCardTags: lesson.listOfTags });
}

/** Fills the stack anew, with more cards than it has. */
export const loadMore = (stack: Cards): Promise<void> =>
  Localization.isMonoLingual() ? drawMore(stack) : stack.fetch('cardsToLearn', { nbCardsToLearn: stack.models.length + INCREMENT });

/** Monolingual courses draw new cards at random: loaded anew, others would take the place of those on show. */
async function drawMore(stack: Cards): Promise<void> {
  const more = new Cards();
  await more.fetch('cardsToLearn', { nbCardsToLearn: INCREMENT, ignoredCardIds: stack.models.map(({ id }) => id) });
  stack.reset([...stack.models, ...more.models]);
}

/** The cards that the lesson showed when it was opened. Only those of the last lesson are known. */
function readLesson(pageId?: string): LearnPage | undefined {
  try {
    const lesson: LearnPage | null = JSON.parse(`${LocalParams.getParam(CONST.COMMON_CLASSES_CARDS_IN_PAGE.LEARN_PAGE_CARDS)}`);
    return lesson && `${lesson.pageId}` === pageId ? lesson : undefined;
  } catch (error) {
    Logger.debug(`The cards of the lesson cannot be read: ${error}`);
    return undefined;
  }
}

/** Last answered wrongly, and marked as learned: a lesson offers such cards again, with their progress. */
const OFFERED_AGAIN = [0, -100];

/** How the stack shows a card. */
export const stateInStack = ({ attributes: { type } }: Card): CardState =>
  OFFERED_AGAIN.includes(type) ? CONST.STATE_TOLEARN : Util.getClassStateLearningStack(type);
