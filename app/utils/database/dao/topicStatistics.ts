import { CONST } from '../../constants/Constants';
import { CategoryType } from '../CategoryType';
import type { CategoryRecord } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { isListed } from './cardRecords';
import { getCategories } from './categories';
import { SQL_CARDS_WITH_PROGRESS, SQL_EXCLUDE_PAGES } from './filters';
import { getLevelCategories, getNbCardsFromLevel } from './levelCategories';

/** How far the learner is with a level or a category: `value1` cards of `value2`. */
export type TopicStatistic = Pick<CategoryRecord, 'id' | 'name' | 'image'> & {
  father_id: 'byLevel' | 'byCategory';
  value1: number;
  value2: number;
};

/** Lowest level first; the id is the level. */
export async function getStatisticsByLevel(): Promise<TopicStatistic[]> {
  const entries = await Promise.all((await getLevelCategories()).map(countLevel));
  return entries.sort((a, b) => Number(a.id) - Number(b.id));
}

async function countLevel({ id, name, image }: CategoryRecord): Promise<TopicStatistic> {
  const level = CategoryType.getLevelCategoryById(id);
  const { nbViewed, nbTotal } = await getNbCardsFromLevel(level);
  return { id: level, name, image, father_id: 'byLevel', value1: nbViewed, value2: nbTotal };
}

/** The top categories, with those of the vocabulary in place of the vocabulary as a whole. `getNbCardsByCat_Rec` counts their cards. */
export async function getStatisticsByCategory(): Promise<TopicStatistic[]> {
  const top = (await getCategories()).filter(isTopic);
  const vocabulary = (await getCategories(CONST.CATEGORY_VOCABULARY_ID)).filter(({ type }) => type !== 'PACKS');
  return [...top, ...vocabulary].map(({ id, name, image }) => ({ id, name, image, father_id: 'byCategory', value1: 0, value2: 0 }));
}

function isTopic(category: CategoryRecord): boolean {
  const isOther = [CONST.CATEGORY_WIZARD_ID, CONST.CATEGORY_VOCABULARY_ID].includes(category.id);
  return !isOther && !CategoryType.isPackTopCategory(category) && (category.priority ?? 0) >= 0;
}

type Counts = { category: string; learned: number; total: number };

/** A bonus has progress as soon as it is unlocked. That is enough for a page, which is only read. */
const SQL_ACTED_ON = `CASE WHEN card_stat.tState <> ${CONST.TYPE_VIRGIN} OR NOT ${SQL_EXCLUDE_PAGES} THEN card_stat.card_id END`;

/**
 * The entries with the cards of their category, and those of all that are listed below it. A card counts as learned once it is in
 * the learning stack, under review or set aside; a favourite alone does not. Two statements for all entries: on a phone, each one
 * is a trip over the bridge.
 */
export async function getNbCardsByCat_Rec(entries: TopicStatistic[]): Promise<TopicStatistic[]> {
  const children = await getChildIds();
  const rows = await DBSQL.select<Counts>(
    `SELECT card.category, count(${SQL_ACTED_ON}) AS learned, count(*) AS total FROM ${SQL_CARDS_WITH_PROGRESS} GROUP BY card.category`,
  );
  const counts = new Map(rows.map((row) => [row.category, row]));
  const tree = (id: string): string[] => [id, ...(children.get(id) ?? []).flatMap(tree)];
  return entries.map((entry) => {
    const found = tree(entry.id).flatMap((id) => counts.get(id) ?? []);
    const sum = (name: 'learned' | 'total') => found.reduce((cards, row) => cards + row[name], 0);
    return { ...entry, value1: sum('learned'), value2: sum('total') };
  });
}

/** By the id of their parent. */
async function getChildIds(): Promise<Map<string, string[]>> {
  const rows = await DBSQL.select<{ id: string; parent: string }>('SELECT id, father_cat_id AS parent FROM unified_category_view');
  const children = new Map<string, string[]>();
  for (const { id, parent } of rows.filter(isListed)) {
    if (!children.has(parent)) children.set(parent, []);
    children.get(parent)!.push(id);
  }
  return children;
}
