import { CategoryType } from '../../CategoryType';
import { CONST } from '../../Constants';
import type { CategoryRecord } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { getCategories } from './categories';
import { getLevelCategories, getNbCardsFromLevel } from './levelCategories';

type Counts = { nbViewed: number; nbTotal: number };

/** How far the learner is with a level or a category. */
export type TopicStatistic = Counts & { id: string; name: string };

/** Lowest level first; the id is the level. */
export async function getStatisticsByLevel(): Promise<TopicStatistic[]> {
  const levels = (await getLevelCategories()).map(({ id, name }) => ({ id: CategoryType.getLevelCategoryById(id), name }));
  return Promise.all(levels.map(async (level) => ({ ...level, ...(await getNbCardsFromLevel(level.id)) })));
}

/** The top categories, with those of the vocabulary in place of the vocabulary as a whole. */
export async function getStatisticsByCategory(): Promise<TopicStatistic[]> {
  const top = (await getCategories()).filter(isTopic);
  const vocabulary = (await getCategories(CONST.CATEGORY_VOCABULARY_ID)).filter(({ type }) => type !== 'PACKS');
  return Promise.all([...top, ...vocabulary].map(async ({ id, name }) => ({ id, name, ...(await countBelow(id)) })));
}

function isTopic(category: CategoryRecord): boolean {
  const isOther = [CONST.CATEGORY_WIZARD_ID, CONST.CATEGORY_VOCABULARY_ID].includes(category.id);
  return !isOther && !CategoryType.isPackTopCategory(category) && (category.priority ?? 0) >= 0;
}

/** The cards of a category and of all below it, and those of them that the learner has acted on. */
async function countBelow(categoryId: string): Promise<Counts> {
  const [counts] = await DBSQL.select<Counts>(
    `WITH RECURSIVE tree (id) AS (
      VALUES (?) UNION SELECT category.id FROM tree JOIN unified_category_view AS category ON category.father_cat_id = tree.id
    )
    SELECT count(card_stat.card_id) AS nbViewed, count(*) AS nbTotal
      FROM card LEFT JOIN card_stat ON card.id = card_stat.card_id WHERE card.category IN (SELECT id FROM tree)`,
    [categoryId],
  );
  return counts!;
}
