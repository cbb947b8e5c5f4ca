import { clock } from '../../../platform/clock';
import type { Run, SqlValue } from '../../../platform/sql/SqlEngine';
import { Logger } from '../../base/Logger';
import { CONST } from '../../constants/Constants';
import { DBSQL } from '../DBSQL';
import type { Counts } from '../sync/wire';
import { getTimeForReview } from './cardsByState';
import { SQL_CARDS_DUE, SQL_CARDS_IN_PROGRESS, SQL_EXCLUDE_PAGES, SQL_EXCLUDE_SPECIAL_CARDS } from './filters';

/** The column `nb` of a query's only row. */
export async function getNumber(sql: string, params?: SqlValue[]): Promise<number> {
  const [row] = await DBSQL.select<{ nb: number }>(sql, params);
  return row!.nb;
}

/** For figures on screens, where one that cannot be read is no reason to show nothing: some are asked for before there is a database. */
export const orElse =
  <Fallback, Params extends unknown[]>(fallback: Fallback, count: (...params: Params) => Promise<number>) =>
  (...params: Params): Promise<number | Fallback> =>
    count(...params).catch((error) => {
      Logger.error(`Error Database : ${error}`);
      return fallback;
    });

const countProgress = (condition: string, ...params: SqlValue[]) =>
  getNumber(`SELECT count(*) AS nb FROM card_stat WHERE ${condition}`, params);

export const countSeen = () => countProgress('1');

/** A card taken out of review after it was answered stays known. */
const SQL_KNOWN = 'tState > -1 OR reponseNb >= 1';
export const countKnown = () => countProgress(SQL_KNOWN);

/** The cards that can still become known, the learner's own included. */
export const countUnknown = () =>
  getNumber(`SELECT count(*) AS nb FROM card WHERE ${SQL_EXCLUDE_PAGES} AND ${SQL_EXCLUDE_SPECIAL_CARDS}
    AND NOT EXISTS (SELECT 1 FROM card_stat WHERE card_id = card.id AND (${SQL_KNOWN}))`);

const SQL_MATURE = `interval > ${CONST.LONGEST_YOUNG_INTERVAL} AND tState > -1`;
export const countMature = () => countProgress(SQL_MATURE);

/** Both at one moment of a transaction. */
export async function countKnownAndMature(run: Run): Promise<{ known: number; mature: number }> {
  const { rows } = await run(`SELECT total(${SQL_KNOWN}) AS known, total(${SQL_MATURE}) AS mature FROM card_stat`);
  return rows[0] as { known: number; mature: number };
}

/** By the learner's progress alone: pages and cards that are no longer there count too. */
const SQL_DUE_FOR_SYNC = 'tState >= 0 AND due < ?';
export const countDueForSync = (timeMs: number) => countProgress(SQL_DUE_FOR_SYNC, timeMs / 1000);

export const countDue = (timeMs: number) => getNumber(`SELECT count(*) AS nb FROM ${SQL_CARDS_DUE}`, [timeMs / 1000]);

/** All but the row that starts the ids. */
const SQL_COUNT_USER_CARDS = 'SELECT count(*) - 1 AS nb FROM user_card';
export const countUserCards = () => getNumber(SQL_COUNT_USER_CARDS);

/** The three figures that go along with every sync. */
export async function countForSync(run = DBSQL.run): Promise<Counts> {
  const sql = `SELECT (SELECT count(*) FROM card_stat WHERE ${SQL_KNOWN}) AS nbCardKnown,
    (SELECT count(*) FROM card_stat WHERE ${SQL_DUE_FOR_SYNC}) AS nbCardToReview, (${SQL_COUNT_USER_CARDS}) AS nbUserCard`;
  return (await run(sql, [clock.now() / 1000])).rows[0] as Counts;
}

/** Seconds. */
export const sumReviewTime = () => getNumber('SELECT total(totalDuration) AS nb FROM card_stat');

export const get_nbCardKnown_Promise = orElse(0, countKnown);

/** Due at a time in milliseconds; without one, in the review of now. */
export const get_nbCardToReview_Promise = orElse(0, (timeMs?: number | null) => countDue(timeMs ?? getTimeForReview()));

/** The number of cards due at each of the times; empty when that cannot be read. */
export const getNbCardsToReviewMultipleDates = (timesMs: number[]): Promise<Map<number, number>> =>
  countDueAtEach(timesMs).catch((error) => {
    Logger.error(`error while getting notifications: ${error}`);
    return new Map();
  });

/** One query for all, as reminders are planned for many days ahead. */
async function countDueAtEach(timesMs: number[]): Promise<Map<number, number>> {
  if (!timesMs.length) throw new Error('timesList cannot be empty');
  const counts = timesMs.map((_, i) => `total(card_stat.due < ?) AS "${i}"`);
  const sql = `SELECT ${counts} FROM ${SQL_CARDS_IN_PROGRESS} WHERE ${SQL_EXCLUDE_PAGES} AND card_stat.tState >= 0`;
  const seconds = timesMs.map((time) => Math.trunc(time / 1000));
  const [row] = await DBSQL.select<Record<number, number>>(sql, seconds);
  return new Map(timesMs.map((time, i) => [Math.trunc(time), row![i]!]));
}
