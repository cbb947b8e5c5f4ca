import { CONST } from '../utils/constants/Constants';
import type { StoredCard } from '../utils/database/cardClass';
import { DBDAO } from '../utils/database/DBDAO';
import { DynValues } from '../utils/database/DynValues';
import { searchCards } from './cardSearch';

type Inclusion = { includeIds: number[]; maxCount: number };
type CategoryParams = {
  categoryParentId?: string | null;
  /** "dialog" for the lines of a dialog. */
  categoryType?: string;
  /** The category's own type. */
  type?: string | null;
  /** Both together cut a part out of the list; "max" alone limits a dialog. */
  min?: number;
  max?: number;
};

/** What a list of cards can be filled with, by fetch mode. */
export const cardQueries = {
  cardsToLearn: ({ nbCardsToLearn, ignoredCardIds }: { nbCardsToLearn?: number; ignoredCardIds?: number[] }) =>
    DBDAO.getCardsToLearn(DBDAO.getCurrentLevel(), nbCardsToLearn, ignoredCardIds),
  cardsLearnt: ({ nbCards }: { nbCards: number }) => DBDAO.getCardsLearnt(nbCards),
  cardsToReview: () => DBDAO.getCardsToReview(DynValues.getNbCardsToReviewSessionLimit()),
  favouriteCards: ({ nbCards }: { nbCards: number }) => DBDAO.getFavouriteCards(nbCards),
  levelTestCards: ({ cardCountPerLevel = 2 }: { cardCountPerLevel?: number }) => DBDAO.getCardsForLevelTest(cardCountPerLevel),
  searchCards: ({ searchValue }: { searchValue: string }) => searchCards(searchValue),

  cardsToLearnFromCategory: async ({ categoryParentId }: CategoryParams) =>
    categoryParentId ? DBDAO.getCardsToLearnFromCat(categoryParentId) : [],
  cardsToLearnFromPage,
  fromCategory,

  // The hands-free mode takes up its last list by the ids.
  cardsToLearnWithInclusionFilter: ({ includeIds, maxCount }: Inclusion) =>
    DBDAO.getCardsToLearnWithIncludeList(DBDAO.getCurrentLevel(), maxCount, includeIds),
  cardsLearntWithInclusionFilter: ({ includeIds, maxCount }: Inclusion) =>
    DBDAO.getCardsAlreadyLearnedWithInclusionList(DBDAO.getCurrentLevel(), maxCount, includeIds),
  cardsFavouriteWithInclusionFilter: ({ includeIds, maxCount }: Inclusion) => DBDAO.getCardsFavouriteWithIncludeList(maxCount, includeIds),
} satisfies Record<(typeof CONST.CARDS_FETCH_MODES)[keyof typeof CONST.CARDS_FETCH_MODES], unknown>;

/** The cards that a lesson page shows, without those that are under review or ignored. */
async function cardsToLearnFromPage({ listOfCardIds, listOfCardTags }: { listOfCardIds: number[]; listOfCardTags: string[] }) {
  const cards = await DBDAO.getCardsToLearnFromPage(listOfCardIds, listOfCardTags);
  const excluded = await DBDAO.getCardsToExcludeFromPageLearning(cards.map(({ id }) => id));
  return cards.filter(({ id }) => !excluded.includes(id));
}

async function fromCategory(params: CategoryParams): Promise<StoredCard[]> {
  const { categoryParentId, min, max } = params;
  if (!categoryParentId) return [];
  const part = min === undefined || max === undefined ? undefined : { min, max };
  const [, level] = /level_(.*)/.exec(categoryParentId) ?? [];
  // A level can have thousands of cards: only the part is read.
  if (level !== undefined) return DBDAO.getCardsFromLevel(level, part);
  return (await selectFromCategory(categoryParentId, params)).slice(part?.min, part?.max);
}

const LISTED_AT_MOST = 4000;

/** Categories whose cards are found by what the learner did with them. */
const listsByState: Record<string, () => Promise<StoredCard[]>> = {
  [CONST.CATEGORY_CARDS_NO_LEARN]: DBDAO.getCardsNoLearn,
  [CONST.CATEGORY_CARDS_LEARNED]: DBDAO.getCardsLearned,
  [CONST.CATEGORY_CARDS_TO_LEARN]: DBDAO.getCardsToLearnAll,
  [CONST.CATEGORY_CARDS_MEMORIZED]: DBDAO.getCardsLearning,
  [CONST.CATEGORY_CARDS_TO_REVIEW]: () => DBDAO.getCardsToReview(LISTED_AT_MOST),
  [CONST.CATEGORY_CARDS_FAVOURITED]: () => DBDAO.getFavouriteCards(LISTED_AT_MOST),
};

function selectFromCategory(categoryId: string, { categoryType, type, max }: CategoryParams): Promise<StoredCard[]> {
  const list = listsByState[categoryId];
  if (list) return list();
  return categoryType === 'dialog' ? DBDAO.getCardsFromDialogCat({ categoryId }, max) : DBDAO.getCardsFromCat({ categoryId, type });
}
