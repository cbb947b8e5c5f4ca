import { random } from '../../../platform/random';
import type { SqlValue } from '../../../platform/sql/SqlEngine';
import { Logger } from '../../base/Logger';
import { Localization } from '../../localization/Localization';
import type { StoredCard } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { selectCards } from './cardRecords';
import { idList, SQL_BONUS_FILTER, SQL_EXCLUDE_PAGES, SQL_EXCLUDE_SPECIAL_CARDS } from './filters';
import { buildLevelCorrectionSubQuery, orderByCorrectedLevel } from './levels';

/** Marks what the learner did not choose. */
export const AUTO_SELECTED = { autoSelected: true };

/** Cards that the learner has not met. */
export const SQL_NEW_CARDS = `card.card_stat_id IS NULL AND ${SQL_EXCLUDE_PAGES} AND ${SQL_BONUS_FILTER}`;

const newCardsFromLevel = () =>
  `WHERE ${SQL_NEW_CARDS} AND ${SQL_EXCLUDE_SPECIAL_CARDS} AND (card.corrected_level >= ? OR card.corrected_level IS NULL)
    ORDER BY ${orderByCorrectedLevel()}`;

/** Fills the list with new cards up to `max`: none that it holds already, and none of the other ids. */
export async function addNewCards(cards: StoredCard[], level: number, max: number, otherIds: number[]): Promise<StoredCard[]> {
  const missing = max - cards.length;
  if (missing <= 0) return cards;
  const skipped = new Set([...otherIds, ...cards.map(({ id }) => id)]);
  const select = Localization.isMonoLingual() ? drawNewCards : selectNewCards;
  const added = await select(level, missing, skipped);
  if (added.length < missing) Logger.debug('Either a bug or there is no more cards to learn...');
  return [...cards, ...added];
}

function selectNewCards(level: number, count: number, skipped: Set<number>): Promise<StoredCard[]> {
  // Level 0 holds the general cards of the language, and a variant begins with its own.
  const from = level === 0 && Localization.isSpecificTypeVersion() ? 1 : level;
  const cards = buildLevelCorrectionSubQuery();
  return selectOthers(`SELECT * FROM ${cards.sql} ${newCardsFromLevel()}`, [...cards.params, from], count, skipped, AUTO_SELECTED);
}

/**
 * The first cards of a statement that are not among the skipped ones. It reads that many more, and goes by id and not by position:
 * cards change state between two batches.
 */
export async function selectOthers(
  sql: string,
  params: SqlValue[],
  count: number,
  skipped: Set<number>,
  extras?: typeof AUTO_SELECTED,
): Promise<StoredCard[]> {
  const cards = await selectCards(`${sql} LIMIT ?`, [...params, count + skipped.size], extras);
  return cards.filter(({ id }) => !skipped.has(id)).slice(0, count);
}

/** Monolingual courses list the cards of a level by the alphabet, so they are drawn, from as few levels as hold enough of them. */
async function drawNewCards(level: number, count: number, skipped: Set<number>): Promise<StoredCard[]> {
  const sql = `SELECT id, level FROM (SELECT *, level AS corrected_level FROM card) AS card ${newCardsFromLevel()}`;
  const others = (await DBSQL.select<{ id: number; level: number | null }>(sql, [level])).filter(({ id }) => !skipped.has(id));
  const lastLevel = others[count - 1]?.level;
  const candidates = others.filter((card, i) => i < count || card.level === lastLevel);
  const ids = draw(candidates, count).map(({ id }) => id);
  return selectCards(`SELECT * FROM card WHERE id IN ${idList(ids)} ORDER BY id`, [], AUTO_SELECTED);
}

function draw<T>(items: T[], count: number): T[] {
  const left = [...items];
  return Array.from({ length: Math.min(count, left.length) }, () => left.splice(Math.floor(random.next() * left.length), 1)).flat();
}
