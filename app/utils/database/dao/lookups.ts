import type { SqlValue } from '../../../platform/sql/SqlEngine';
import type { StoredCard } from '../cardClass';
import { selectCards } from './cardRecords';
import { SQL_CARDS_WITH_PROGRESS } from './filters';

/** The card or page, or null. Its `id` is the given one, be it a number or a text. */
export async function getCardFromId<Id extends number | string>(id: Id) {
  if (id == null) throw new Error('Bug : getCardFromId with idCard Null !');
  const [card] = await selectCards(`SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE card.id = ?`, [id]);
  return card ? { ...card, id } : null;
}

/** The cards whose tags contain the text, in the order of the course. */
export const getCardsWithTag = (tag: string): Promise<StoredCard[]> =>
  selectCards(`SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE card.tags LIKE ? ORDER BY card.row, card.level`, [`%${tag}%`]);

export const getCardsWithImages = (): Promise<StoredCard[]> =>
  selectCards(`SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE card.image IS NOT NULL ORDER BY card.level`);

type Level = number | string;

/** The next cards of a sequence. Cards tagged "only-if:" and a condition come only while that condition is in the list. */
export const getFirstCardByTypeAndGenreAfterLevel = (type: string, genre: string, level: Level, limit: number, conditions?: string[]) =>
  selectSequence('card.level > ?', [type, genre, level], limit, conditions);

/** The same with an end: both levels are left out. */
export const getFirstCardByTypeAndGenreBetweenLevel = (
  type: string,
  genre: string,
  start: Level,
  end: Level,
  limit: number,
  conditions?: string[],
) => selectSequence('card.level > ? AND card.level < ?', [type, genre, start, end], limit, conditions);

function selectSequence(levels: string, params: SqlValue[], limit: number, conditions: string[] = []): Promise<StoredCard[]> {
  const allowed = ['card.tags IS NULL', "card.tags NOT LIKE '%only-if%'", ...conditions.map(() => 'card.tags LIKE ?')];
  return selectCards(
    `SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE card.typeCard = ? AND card.genre = ? AND ${levels} AND (${allowed.join(' OR ')})
      ORDER BY card.level LIMIT ?`,
    [...params, ...conditions.map((condition) => `%only-if:${condition}%`), limit],
  );
}
