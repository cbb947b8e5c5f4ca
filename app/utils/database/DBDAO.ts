import * as bonuses from './dao/bonuses';
import * as cardsByState from './dao/cardsByState';
import * as categories from './dao/categories';
import { get_nbCardKnown_Promise, get_nbCardToReview_Promise, getNbCardsToReviewMultipleDates } from './dao/counts';
import * as dialogs from './dao/dialogs';
import * as levelCategories from './dao/levelCategories';
import { getCurrentLevel } from './dao/levels';
import * as lookups from './dao/lookups';
import * as pages from './dao/pages';
import * as progress from './dao/progress';
import * as search from './dao/search';
import * as selection from './dao/selection';
import * as settings from './dao/settings';
import * as statistics from './dao/statistics';
import * as topicStatistics from './dao/topicStatistics';
import * as userCards from './dao/userCards';
import * as userCategories from './dao/userCategories';
import * as variables from './dao/variables';

/** Every question to the course's database and every change of it, one file a topic. Nothing here relies on `this`. */
export const DBDAO = {
  get_nbCardKnown_Promise,
  get_nbCardToReview_Promise,
  getCurrentLevel,
  getNbCardsToReviewMultipleDates,
  ...bonuses,
  ...cardsByState,
  ...categories,
  ...dialogs,
  ...levelCategories,
  ...lookups,
  ...pages,
  ...progress,
  ...search,
  ...selection,
  ...settings,
  ...statistics,
  ...topicStatistics,
  ...userCards,
  ...userCategories,
  ...variables,
};
