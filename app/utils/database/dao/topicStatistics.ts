import { CONST } from '../../constants/Constants';
import { CategoryType } from '../CategoryType';
import type { CategoryRecord } from '../cardClass';
import { getCategories } from './categories';
import { getNumber } from './counts';
import { SQL_CARDS_IN_PROGRESS } from './filters';
import { getLevelCategories, getNbCardsFromLevel } from './levelCategories';

/** How far the learner is with a level or a category: `value1` cards of `value2`. */
export type TopicStatistic = { id: string; name: string; father_id: 'byLevel' | 'byCategory'; value1: number; value2: number };

/** Lowest level first; the id is the level. */
export async function getStatisticsByLevel(): Promise<TopicStatistic[]> {
  const entries = await Promise.all((await getLevelCategories()).map(countLevel));
  return entries.sort((a, b) => Number(a.id) - Number(b.id));
}

async function countLevel({ id, name }: CategoryRecord): Promise<TopicStatistic> {
  const level = CategoryType.getLevelCategoryById(id);
  const { nbViewed, nbTotal } = await getNbCardsFromLevel(level);
  return { id: level, name, father_id: 'byLevel', value1: nbViewed, value2: nbTotal };
}

/** The top categories, with those of the vocabulary in place of the vocabulary as a whole. `getNbCardsByCat_Rec` counts their cards. */
export async function getStatisticsByCategory(): Promise<TopicStatistic[]> {
  const top = (await getCategories()).filter(isTopic);
  const vocabulary = (await getCategories(CONST.CATEGORY_VOCABULARY_ID)).filter(({ type }) => type !== 'PACKS');
  return [...top, ...vocabulary].map(({ id, name }) => ({ id, name, father_id: 'byCategory', value1: 0, value2: 0 }));
}

function isTopic(category: CategoryRecord): boolean {
  const isOther = [CONST.CATEGORY_WIZARD_ID, CONST.CATEGORY_VOCABULARY_ID].includes(category.id);
  return !isOther && !CategoryType.isPackTopCategory(category) && (category.priority ?? 0) >= 0;
}

/** The entry with the cards of a category added, and those of all that are listed below it. */
export async function getNbCardsByCat_Rec(entry: TopicStatistic, categoryId: string): Promise<TopicStatistic> {
  const [learned, total] = [await getNbLearnedCardsOfCat(categoryId), await getNbCardsOfCat(categoryId)];
  let sum = { ...entry, value1: entry.value1 + learned, value2: entry.value2 + total };
  for (const { id } of await getCategories(categoryId)) sum = await getNbCardsByCat_Rec(sum, id);
  return sum;
}

export const getNbCardsOfCat = (categoryId: string) => getNumber('SELECT count(*) AS nb FROM card WHERE category = ?', [categoryId]);

/** Those that the learner has acted on, in whatever way. */
export const getNbLearnedCardsOfCat = (categoryId: string) =>
  getNumber(`SELECT count(*) AS nb FROM ${SQL_CARDS_IN_PROGRESS} WHERE card.category = ?`, [categoryId]);
