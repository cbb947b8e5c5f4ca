import { CONST } from '../../constants/Constants';
import type { CategoryRecord, StoredCard } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { getCommaSeparatedString, selectCards, selectCategories } from './cardRecords';
import { SQL_EXCLUDE_BONUS, SQL_EXCLUDE_PAGES } from './filters';
import { buildLevelCorrectionSubQuery, orderByCorrectedLevel } from './levels';

/** As the number, or as the text in the id of its category. */
type Level = number | string;

/** The levels that have cards. The priority of their category is the level. */
export const getLevelCategories = (): Promise<CategoryRecord[]> =>
  selectCategories(
    `SELECT * FROM unified_category_view WHERE id LIKE 'level_%' AND ifnull(priority, 0) IN
      (SELECT level FROM card WHERE ${SQL_EXCLUDE_BONUS} GROUP BY level HAVING count(*) > ?) ORDER BY priority`,
    [CONST.HIDE_LEVEL_THRESHOLD],
  );

/** The cards of a level as the learner's objective corrects it, with their progress. */
function cardsOfLevel(level: Level) {
  const { sql, params } = buildLevelCorrectionSubQuery();
  return {
    sql: `${sql} LEFT JOIN card_stat ON card.id = card_stat.card_id WHERE card.corrected_level = ? AND ${SQL_EXCLUDE_PAGES}`,
    params: [...params, Number(level)],
  };
}

/** All cards of a level, and those under review whose last answer was good. */
export async function getNbCardsFromLevel(level: Level): Promise<{ nbViewed: number; nbTotal: number }> {
  const { sql, params } = cardsOfLevel(level);
  const counts = 'total(card_stat.tState IN (1, 2)) AS nbViewed, count(*) AS nbTotal';
  return (await DBSQL.select<{ nbViewed: number; nbTotal: number }>(`SELECT ${counts} FROM ${sql}`, params))[0]!;
}

/** Ten texts of the level in one line, short ones first. */
export async function getSampleCardsForLevel(level: Level): Promise<string> {
  const { sql, params } = cardsOfLevel(level);
  const cards = await selectCards(
    `SELECT * FROM ${sql} AND ifnull(card.typeCard, '') NOT IN ('NOSOUND', 'PAGE_FULL') AND card.original <> ''
      ORDER BY length(card.original) < 15 DESC, ifnull(card.tags LIKE '%test_level%', 0) DESC, ${orderByCorrectedLevel()} LIMIT 10`,
    params,
  );
  return getCommaSeparatedString(cards.map(({ original }) => original));
}

/** All of them, or those from position `min` up to, but without, `max`. */
export function getCardsFromLevel(level: Level, { min, max } = { min: 0, max: Number.MAX_SAFE_INTEGER }): Promise<StoredCard[]> {
  const { sql, params } = cardsOfLevel(level);
  return selectCards(
    `SELECT * FROM ${sql} AND card.genre IS NOT 'START_WIZARD' AND ${SQL_EXCLUDE_BONUS} ORDER BY card.id LIMIT ? OFFSET ?`,
    [...params, Math.max(0, max - min), min],
  );
}
