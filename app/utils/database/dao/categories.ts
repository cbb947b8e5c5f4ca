import type { SqlValue } from '../../../platform/sql/SqlEngine';
import { CONST } from '../../constants/Constants';
import type { CategoryRecord, StoredCard } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { selectCards, selectCategories } from './cardRecords';
import { SQL_CARDS_WITH_PROGRESS } from './filters';
import { getLevelCategories } from './levelCategories';

const { PACK_TOPLEVEL_CATEGORY_ID, PACKS_CATEGORY_TYPE, HIDDEN_PACKS_PREFIX } = CONST.PACKS;

/** Its children are the levels that have cards. */
const LEVELS_CATEGORY_ID = 'userCat_140020';

const select = (condition: string, ...params: SqlValue[]): Promise<CategoryRecord[]> =>
  selectCategories(`SELECT * FROM unified_category_view WHERE ${condition}`, params);

export const getCategoryFromId = async (id: string): Promise<CategoryRecord | null> => (await select('id = ?', id))[0] ?? null;

export const getCategoryFromCardId = async (cardId: number | string): Promise<CategoryRecord | null> =>
  (await select('id = (SELECT category FROM card WHERE id = ?)', cardId))[0] ?? null;

/** The children of a category, or the top ones when no parent is given. */
export function getCategories(parentId: string | null = null): Promise<CategoryRecord[]> {
  if (parentId === LEVELS_CATEGORY_ID) return getLevelCategories();
  // Packs hang below other categories and show in one list.
  if (parentId === PACK_TOPLEVEL_CATEGORY_ID)
    return select('type = ? OR type LIKE ? ORDER BY priority', PACKS_CATEGORY_TYPE, `${HIDDEN_PACKS_PREFIX}%`);
  return select('father_cat_id IS ? ORDER BY priority', parentId);
}

/** Where a card of the learner can go. */
export const getCategoriesForUserCards = () => select('id = ? OR is_user_cat = 1', CONST.USER_CARDS_ROOT_CAT_ID);

/** Promotional packs stand for other packs and have no cards of their own. */
export const getAllPacks = (includePromoPacks = false) =>
  select('type IN (?, ?) ORDER BY priority', PACKS_CATEGORY_TYPE, includePromoPacks ? 'PROMO_PACK' : PACKS_CATEGORY_TYPE);

export type CategoryKey = { categoryId: string; type?: string | null };

/** All cards of a category, and those that the learner has acted on. */
export async function getNbCardsFromCat(category: CategoryKey): Promise<{ nbViewed: number; nbTotal: number }> {
  const { sql, params } = isInCategory(category);
  const counts = 'count(card_stat_id) AS nbViewed, count(*) AS nbTotal';
  return (await DBSQL.select<{ nbViewed: number; nbTotal: number }>(`SELECT ${counts} FROM card WHERE ${sql}`, params))[0]!;
}

export async function hasCardsBesidesPages(category: CategoryKey): Promise<boolean> {
  const { sql, params } = isInCategory(category);
  return (await DBSQL.select(`SELECT 1 FROM card WHERE ${sql} AND ifnull(typeCard, '') NOT LIKE 'PAGE%' LIMIT 1`, params)).length > 0;
}

export function getCardsFromCat(category: CategoryKey): Promise<StoredCard[]> {
  const { sql, params } = isInCategory(category);
  const level = getCategoryTag(category.type) ? 'card.level' : 'ifnull(card.level, 0)';
  return selectCards(`SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE ${sql} ORDER BY ${level}, card.id`, params);
}

/** A category of the type "TAG_" and a name also has the cards of other categories whose tags match this pattern. */
function getCategoryTag(type: CategoryKey['type']): string | undefined {
  const [found] = CONST.CATEGORY_TAG_REGEX.exec(type ?? '') ?? [];
  return found && `%${found.slice(CONST.CATEGORY_TAG_PREFIX.length)}%`;
}

function isInCategory({ categoryId, type }: CategoryKey): { sql: string; params: SqlValue[] } {
  const pattern = getCategoryTag(type);
  if (!pattern) return { sql: 'card.category = ?', params: [categoryId] };
  return { sql: '(card.category = ? OR card.tags LIKE ?)', params: [categoryId, pattern] };
}
