import { clock } from '../../../platform/clock';
import { Util } from '../../base/Util';
import type { CategoryRecord, StoredCard } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { selectCards, selectCategories } from './cardRecords';
import { SQL_CARD_HAS_TAG, SQL_CARDS_WITH_PROGRESS, SQL_EXCLUDE_BONUS } from './filters';
import { saveCardStats } from './progress';

/** The level of a bonus card is the number of cards from which it opens: of known ones with the tag "mem", of mature ones with "mature". */
const SQL_EARNED = `card.card_stat_id IS NULL AND ${SQL_CARD_HAS_TAG} AND card.level <= ?`;

/**
 * Unlocks the next bonus that the learner has earned: one card, or all lines of a dialog that open together. Answers every
 * category that has something to unlock, and the cards of the first one; null when there is nothing.
 */
export async function getUnlocked_Promise(
  count: number,
  type: 'mem' | 'mature',
): Promise<{ cats: CategoryRecord[]; cards: StoredCard[] } | null> {
  const params = [`%,${type},%`, count];
  const cats = await selectCategories(
    `SELECT found.* FROM unified_category_view AS found
      JOIN (SELECT category, min(level) AS level FROM card WHERE ${SQL_EARNED} GROUP BY category) AS earned ON found.id = earned.category
      ORDER BY earned.level, found.id`,
    params,
  );
  const [first] = cats;
  if (!first) return null;
  const sql = `SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE ${SQL_EARNED} AND card.category = ? ORDER BY card.level, card.id`;
  const cards = await selectCards(sql, [...params, first.id]);
  const opened = first.id.startsWith('dialog') ? cards.filter(({ level }) => level === cards[0]!.level) : cards.slice(0, 1);
  await saveCardStats(opened, (card) => {
    card.firstAnswered = Util.nowInSeconds();
  });
  return { cats, cards };
}

/** Opens every bonus and hidden category until the course is loaded anew. A link that leads to no progress is enough for that. */
export const unlockAllBonuses = (): Promise<void> =>
  DBSQL.batch([
    ["UPDATE category SET type = 'C' WHERE type = 'C_HIDDEN'"],
    [`UPDATE card SET card_stat_id = ? WHERE card_stat_id IS NULL AND NOT ${SQL_EXCLUDE_BONUS}`, [clock.now()]],
  ]);
