import type { StoredCard } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { selectCards } from './cardRecords';
import { idList, placeholders, SQL_CARDS_IN_PROGRESS, SQL_CARDS_WITH_PROGRESS, SQL_EXCLUDE_PAGES } from './filters';
import { AUTO_SELECTED, addNewCards, SQL_NEW_CARDS, selectOthers } from './newCards';

/** The learning stack, latest first, filled up with new cards. Give the ids of earlier batches to get the next one. */
export async function getCardsToLearn(level = 0, max = 20, deliveredIds: number[] = []): Promise<StoredCard[]> {
  const stack = `SELECT * FROM ${SQL_CARDS_IN_PROGRESS} WHERE ${SQL_EXCLUDE_PAGES} AND card_stat.tState = -11
    ORDER BY card_stat.firstViewTime DESC, card.level`;
  return addNewCards(await selectOthers(stack, [], max, new Set(deliveredIds)), level, max, deliveredIds);
}

/** Those of the cards that are still new, filled up with other new ones. */
export async function getCardsToLearnWithIncludeList(level: number, max: number | undefined, ids: number[]): Promise<StoredCard[]> {
  const wanted = max ?? ids.length;
  const sql = `SELECT * FROM card WHERE card_stat_id IS NULL AND id IN ${idList(ids)} LIMIT ?`;
  return addNewCards(await selectCards(sql, [wanted]), level, wanted, ids);
}

/** Cards under review, soonest due first: the given ones, then others. New cards stand in for the others when these are too few. */
export async function getCardsAlreadyLearnedWithInclusionList(level: number, max: number, ids: number[]): Promise<StoredCard[]> {
  const sql = `SELECT * FROM ${SQL_CARDS_IN_PROGRESS} WHERE ${SQL_EXCLUDE_PAGES} AND card_stat.tState >= 0
    ORDER BY card.id NOT IN ${idList(ids)}, card_stat.due LIMIT ?`;
  const cards = await selectCards(sql, [max]);
  if (cards.length === max) return cards;
  const given = cards.filter(({ id }) => ids.includes(id));
  return addNewCards(given, level, max, ids);
}

/** Favourites: the given ones, then others. */
export const getCardsFavouriteWithIncludeList = (max: number | undefined, ids: number[]): Promise<StoredCard[]> =>
  selectCards(`SELECT * FROM ${SQL_CARDS_IN_PROGRESS} WHERE card_stat.favourite >= 1 ORDER BY card.id NOT IN ${idList(ids)} LIMIT ?`, [
    max ?? ids.length,
  ]);

/** The first test cards of each level, and all those without a level. */
export async function getCardsForLevelTest(countPerLevel: number): Promise<StoredCard[]> {
  const sql = `SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE card.tags LIKE '%test_level%' ORDER BY card.level, card.id`;
  const cards = await selectCards(sql);
  return cards.filter(({ level }, i) => level === null || cards[i - countPerLevel]?.level !== level);
}

/** The category's part of the learning stack, then its new cards. */
export async function getCardsToLearnFromCat(categoryId: string): Promise<StoredCard[]> {
  const stack = `SELECT * FROM ${SQL_CARDS_IN_PROGRESS} WHERE card_stat.tState = -11 AND card.category = ?`;
  const fresh = `SELECT * FROM card WHERE ${SQL_NEW_CARDS} AND card.category = ?`;
  return [...(await selectCards(stack, [categoryId])), ...(await selectCards(fresh, [categoryId], AUTO_SELECTED))];
}

/** The cards of a lesson page, in its order: by id, or without ids those whose whole tag field is one of the tags. */
export function getCardsToLearnFromPage(ids: number[], tags: string[]): Promise<StoredCard[]> {
  const [condition, params] = ids.length ? [`card.id IN ${idList(ids)}`, []] : [`card.tags IN ${placeholders(tags)}`, tags];
  return selectCards(`SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE ${condition} ORDER BY card.row, card.level`, params, AUTO_SELECTED);
}

/** The ids of those cards that a page does not offer again: answered well, put back into review, or ignored. */
export async function getCardsToExcludeFromPageLearning(ids: number[]): Promise<number[]> {
  const sql = `SELECT card_id FROM card_stat WHERE card_id IN ${idList(ids)} AND tState IN (1, 2, -50)`;
  return (await DBSQL.select<{ card_id: number }>(sql)).map(({ card_id }) => card_id);
}
