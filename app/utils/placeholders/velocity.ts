import { clock } from '../../platform/clock';
import { CONST } from '../constants/Constants';
import { DBDAO } from '../database/DBDAO';
import { DBDAOStats } from '../database/DBDAOStats';
import { countUnknown } from '../database/dao/counts';
import { LocalParams } from '../device/LocalParams';
import { Statistics } from '../learning/Statistics';

// How fast the learner learns, judged by the last 30 days.

const DAYS = CONST.VELOCITY_CALCULATION_DAYS;
const DAY_SECONDS = 86_400;
const KNOWN = CONST.NAMED_STATS.STAT_NUM_CARDS_KNOWN;

const windowStartMs = () => clock.now() - DAYS * DAY_SECONDS * 1000;
const toTenth = (value: number) => Math.round(value * 10) / 10;

/** At least one. */
const daysSinceFirstRun = async () => Math.max(await DBDAOStats.get_nbDay(), DAY_SECONDS) / DAY_SECONDS;

const isOlderThanWindow = async (name: string) => ((await DBDAO.getFirstStatDate(name)) ?? Number.POSITIVE_INFINITY) < windowStartMs();

/** The most cards known before the last 30 days; null when there is no figure that old. */
export const get_nbCardKnownVelocityTimeStart = () => DBDAO.getStatValueXTimeBack(windowStartMs(), KNOWN);
export const get_isNbCardsByDaySinceVelocityTimeStart = () => isOlderThanWindow(KNOWN);
export const get_isAvgTimeByDaySinceVelocityTimeStart = () => isOlderThanWindow(CONST.STAT_REVIEW_TIME);
/** Seconds. */
export const get_averageTimeByDayVelocityTimeStart = () => DBDAO.getAverageByDayXTimeBack(windowStartMs(), CONST.STAT_REVIEW_TIME);

/** New cards known per day, to a tenth. */
export async function get_nbCardsByDay(): Promise<number> {
  const lately = toTenth((await Statistics.getMonthlyStats(KNOWN)) / DAYS);
  const known = await DBDAOStats.get_nbCardKnown();
  const knownBefore = await get_nbCardKnownVelocityTimeStart();
  const overall = toTenth(knownBefore === null ? known / (await daysSinceFirstRun()) : (known - knownBefore) / DAYS);
  // The progress screen then does not say that its figures are of the last 30 days.
  if (overall > lately) LocalParams.setParam('remove30DaysReference', true);
  return Math.max(overall, lately);
}

/** At any pace, nobody learns more cards than there are. */
export async function get_nbCardKnownIn3Months(): Promise<number> {
  // 90 times a tenth is whole; cutting off would take 62.999… for 62.
  const atThisPace = Math.round(90 * (await get_nbCardsByDay()));
  return (await DBDAOStats.get_nbCardKnown()) + Math.min(atThisPace, await countUnknown());
}

/** Seconds of review, as a text with one decimal. */
export async function get_averageTimeByDay(): Promise<string> {
  const seconds = (await get_isAvgTimeByDaySinceVelocityTimeStart())
    ? await get_averageTimeByDayVelocityTimeStart()
    : (await DBDAOStats.get_totalReviewTime()) / (await daysSinceFirstRun());
  return seconds.toFixed(1);
}
