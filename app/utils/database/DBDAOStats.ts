import { clock } from '../../platform/clock';
import { DAY_MS } from '../base/dates';
import { Util } from '../base/Util';
import { CONST } from '../constants/Constants';
import { Statistics } from '../learning/Statistics';
import { CachedVariable } from '../variables/CachedVariable';
import { DBSQL } from './DBSQL';
import * as counts from './dao/counts';
import { addOrUpdateDailyUsageStat, addUserStat, readNewestStat, writeUserStats } from './dao/statistics';

const { STAT_NUM_CARDS_KNOWN, STAT_NUM_CARDS_MEMORIZED, STAT_NUM_CARDS_REVIEWED, STAT_DAILY_APP_TIME_SPENT } = CONST.NAMED_STATS;

const { orElse } = counts;

async function averageTimeByCard(): Promise<number> {
  const [seconds, known] = [await counts.sumReviewTime(), await counts.countKnown()];
  return known > 0 ? Math.trunc(seconds / known) : 0;
}

function secondsSinceFirstRun(): number {
  const firstRunMs = Number(CachedVariable.get(CONST.FIRST_RUN_TIME_VARIABLE));
  return firstRunMs ? clock.nowSeconds() - firstRunMs / 1000 : 0;
}

/** The learner's progress in figures. Texts of the course name them without their "get_". */
const providers = {
  get_nbTotalStats: orElse(0, counts.countSeen),
  get_nbCardKnown: counts.get_nbCardKnown_Promise,
  get_nbCardMature: orElse(0, counts.countMature),
  /** Due at a time in milliseconds. The parameter of a text, which is no number, stands for the review of today. */
  get_nbCardToReview: (timeMs?: number | string) => counts.get_nbCardToReview_Promise(typeof timeMs === 'number' ? timeMs : null),
  get_nbCardToReviewTomorrow: () => counts.get_nbCardToReview_Promise(clock.now() + DAY_MS),
  get_nbCardToReviewForSync: orElse(null, () => counts.countDueForSync(clock.now())),
  get_nbUserCard: orElse(0, counts.countUserCards),
  /** Seconds. */
  get_totalReviewTime: orElse(0, counts.sumReviewTime),
  get_averageTimeByCard: orElse(0, averageTimeByCard),
  /** Seconds since the first run, whatever the name says. */
  get_nbDay: async () => secondsSinceFirstRun(),
  get_Level: async () => CachedVariable.get(CONST.VARIABLE.LEVEL),
  /** Days. */
  get_currentLearningStreak: () => Statistics.getCurrentLearningStreak(),
  get_allTimeLearningStreak: () => Statistics.getAllTimeLearningStreak(),
};

/** The three figures that go along with every sync. Rejects when one cannot be read: the server compares them with its own. */
const getStatsLocalDB = () => counts.countForSync();

/** Notes how many cards are known and mature today. A day without a new known card leaves no row, as these rows make the streak. */
const saveCardsUserStats = (): Promise<void> =>
  // A sync that wrote between the count and the last figure would make them differ.
  DBSQL.transaction(async (run) => {
    const { known, mature } = await counts.countKnownAndMature(run);
    if (!known && !mature) return;
    const last = await readNewestStat(run, STAT_NUM_CARDS_KNOWN);
    const isNew = known !== Number(last?.value);
    await writeUserStats(run, { [STAT_NUM_CARDS_MEMORIZED]: mature, ...(isNew && { [STAT_NUM_CARDS_KNOWN]: known }) });
  });

/** Whether the learner completed the daily run today or yesterday. */
function hasDailyStreakStats(): boolean {
  const completedMs = CachedVariable.get(CONST.VARIABLE_COMPLETED_DAILY_STREAK);
  return !!completedMs && Util.getDaysBetweenDates(new Date(clock.now()), new Date(Number(completedMs))) <= 1;
}

export const DBDAOStats = {
  ...providers,
  get_nbCardMature_Promise: providers.get_nbCardMature,
  getStatsLocalDB,
  saveCardsUserStats,
  hasDailyStreakStats,
  /** Adds seconds to the time spent in the app today. */
  getOrSetDailyAppUsageStat: (seconds: number) => addOrUpdateDailyUsageStat(STAT_DAILY_APP_TIME_SPENT, seconds),
  updateReviewedCardsStats: (count: number) => addUserStat(STAT_NUM_CARDS_REVIEWED, count),
};
