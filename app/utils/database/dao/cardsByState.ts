import { clock } from '../../../platform/clock';
import type { StoredCard } from '../cardClass';
import { selectCards } from './cardRecords';
import { SQL_CARDS_DUE, SQL_CARDS_IN_PROGRESS, SQL_EXCLUDE_PAGES } from './filters';

const HOUR = 3_600_000;
let reviewTime = 0;

/** Cards due before this time, in milliseconds, are to review. It stays for an hour, so that a session has an end. */
export function getTimeForReview(): number {
  const now = clock.now();
  if (reviewTime < now) reviewTime = now + HOUR;
  return reviewTime;
}

export const getCardsToReview = (limit: number): Promise<StoredCard[]> =>
  selectCards(`SELECT * FROM ${SQL_CARDS_DUE} ORDER BY card.level LIMIT ?`, [getTimeForReview() / 1000, limit]);

const select = (rest: string, ...params: number[]): Promise<StoredCard[]> =>
  selectCards(`SELECT * FROM ${SQL_CARDS_IN_PROGRESS} WHERE ${rest}`, params);

export const getFavouriteCards = (limit: number) => select('card_stat.favourite >= 1 LIMIT ?', limit);

/** Under review, soonest due first. */
export const getCardsLearnt = (max: number) => select(`${SQL_EXCLUDE_PAGES} AND card_stat.tState >= 0 ORDER BY card_stat.due LIMIT ?`, max);

/** Those that the learner does not want to learn. */
export const getCardsNoLearn = () => select('card_stat.tState = -50 ORDER BY card_stat.firstViewTime');

export const getCardsLearned = () => select('card_stat.tState = -100 ORDER BY card_stat.firstViewTime');

/** The whole learning stack, pages included. */
export const getCardsToLearnAll = () => select('card_stat.tState = -11 ORDER BY card_stat.firstViewTime DESC');

/** Everything under review, pages included. */
export const getCardsLearning = () => select('card_stat.tState >= 0 ORDER BY card_stat.card_id DESC');
