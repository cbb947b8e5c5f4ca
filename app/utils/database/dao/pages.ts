import type { StoredCard } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { selectCards } from './cardRecords';
import { SQL_CARDS_WITH_PROGRESS } from './filters';

type Id = number | string;

export const getNextCard = (id: Id) => getNeighbour('SELECT min(id) FROM card WHERE id > ?', id);
export const getPreviousCard = (id: Id) => getNeighbour('SELECT max(id) FROM card WHERE id < ?', id);

/** Null when the neighbour has tags, whatever comes after it: nobody gets to a locked bonus page by paging. */
async function getNeighbour(neighbourId: string, id: Id): Promise<StoredCard | null> {
  const sql = `SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE card.id = (${neighbourId}) AND card.tags IS NULL`;
  return (await selectCards(sql, [id]))[0] ?? null;
}

/** The category of the cards that were generated for a page. */
export async function getCategoryIdFromGenPage(pageId: Id): Promise<string | null> {
  const [category] = await DBSQL.select<{ id: string }>('SELECT id FROM category WHERE type = ?', [`gen_${pageId}`]);
  return category?.id ?? null;
}
