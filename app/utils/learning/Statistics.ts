import { clock } from '../../platform/clock';
import { settings } from '../../platform/settings';
import { DAY_MS } from '../base/dates';
import { isPage } from '../base/isPage';
import { Logger } from '../base/Logger';
import { Util } from '../base/Util';
import { CONST } from '../constants/Constants';
import { DBDAO } from '../database/DBDAO';
import type { StatRow } from '../database/dao/statistics';
import { Device } from '../device/Device';
import { DynSTR } from '../placeholders/DynSTR';
import { CachedVariable } from '../variables/CachedVariable';
import { currentRun, isSavedStreakAlive, learningDays, longestRun, type Practice } from './learningDays';
import { type Curve, toCurve } from './progressCurves';
import { streakHistory } from './streakHistory';

const { STAT_NUM_CARDS_KNOWN: KNOWN, STAT_NUM_CARDS_MEMORIZED: MATURE, STAT_NUM_CARDS_REVIEWED: REVIEWED } = CONST.NAMED_STATS;
const { CURRENT_LEARNING_STREAK } = CONST.VARIABLE;

/** Above so many cards, the curves are drawn from so many of the newest rows. */
const LONG_HISTORY = 3000;
const WEEK_MS = 7 * DAY_MS;

const newestTotal = async (name: string, beforeMs?: number): Promise<number> =>
  Number((await DBDAO.getMostRecentNamedStatByDate(name, beforeMs))?.value ?? 0);

const valuesOf = (rows: StatRow[]): number[] => rows.map(({ value }) => Number(value));
const sum = (values: number[]): number => values.reduce((total, value) => total + value, 0);

const streakRows = () => DBDAO.getUserStatsTwoStats(KNOWN, REVIEWED);

/** The learner's history in figures. */
export const Statistics = {
  /** How the numbers of known and of mature cards grew. */
  async getProgress(): Promise<{ known: Curve; mature: Curve }> {
    const isLong = Math.max(await newestTotal(KNOWN), await newestTotal(MATURE)) > LONG_HISTORY;
    const rows = await DBDAO.getUserStatsTwoStats(KNOWN, MATURE, isLong ? LONG_HISTORY : undefined);
    const curveOf = (wanted: string) => toCurve(rows.filter(({ name }) => name === wanted));
    return { known: curveOf(KNOWN), mature: curveOf(MATURE) };
  },

  /** Days. */
  getCurrentLearningStreak: async (): Promise<number> => countAndSaveStreak(await streakRows()),

  /** Days that the streak will have after the next day of practice: today, or tomorrow if today has been one. */
  async getNextLearningStreak(): Promise<number> {
    const rows = await streakRows();
    // What is saved today may still hold on that day.
    await countAndSaveStreak(rows);
    const next = new Date(Math.max(clock.now(), rows.at(-1)?.date ?? 0));
    if (learningDays(rows)[0] === 0) next.setDate(next.getDate() + 1);
    return countStreak([...rows, { date: next.getTime() }]);
  },

  /** Days. */
  async getAllTimeLearningStreak(): Promise<number> {
    const jokerDays = await Util.getCurrentJokerBreaks();
    return longestRun(learningDays(await streakRows()), jokerDays);
  },

  /** A table of the days that made the current streak. */
  async getCurrentLearningStreakHistory() {
    const streak = await Statistics.getCurrentLearningStreak();
    return streakHistory(await streakRows(), streak);
  },

  /** In the last 7 × 24 hours. */
  getWeeklyNumberOfCardsLearned: async (): Promise<number> =>
    Math.max(0, (await newestTotal(KNOWN)) - (await newestTotal(KNOWN, clock.now() - WEEK_MS))),

  async getWeeklyNumberOfCardsReviewed(): Promise<number> {
    return sum(valuesOf(await DBDAO.getUserStatsLastWeek(REVIEWED)));
  },

  /** In the last 30 × 24 hours: how much a running total grew, or the sum of the daily amounts. */
  async getMonthlyStats(name: string): Promise<number> {
    const values = valuesOf(await DBDAO.getUserStatsLast30Days(name));
    if (!CONST.ACCUMULATIVE_STAT_NAMES.includes(name)) return sum(values);
    return values.length ? Math.max(...values) - Math.min(...values) : 0;
  },

  /** Counts one use of something on the support server, if there is one. Nobody waits for the answer. */
  async send(name: string, value: string): Promise<void> {
    if (!settings.supportHost) return;
    const query = {
      's.name': name,
      's.value': value,
      's.translation': DynSTR.get_translationLngCode(),
      's.original': DynSTR.get_originalLngCode(),
      's.version': DynSTR.get_Version(),
      's.plateform': Device.getPlatform(),
    };
    const pairs = Object.entries(query).map(([key, text]) => `${key}=${encodeURIComponent(text)}`);
    const answer = await fetch(`${settings.supportHost}stat?${pairs.join('&')}`, { method: 'POST' }).catch(() => null);
    if (answer?.ok && !isPage(await answer.text())) Logger.debug(`STATS : Stat sent successfully : ${name}`);
  },
};

const savedStreak = () => Number(CachedVariable.getValueOrDefault(CURRENT_LEARNING_STREAK, 0));

/** Another device may know of days that this one has no rows of, so a longer saved streak can hold. */
async function countStreak(rows: Practice[]): Promise<number> {
  const jokerDays = await Util.getCurrentJokerBreaks();
  const { length } = currentRun(learningDays(rows), jokerDays);
  const saved = savedStreak();
  return saved > length && isSavedStreakAlive(saved, rows, jokerDays) ? saved : length;
}

async function countAndSaveStreak(rows: Practice[]): Promise<number> {
  const streak = await countStreak(rows);
  // When it cannot be stored, that is logged, and the figure is right all the same.
  if (streak > savedStreak()) await CachedVariable.set(CURRENT_LEARNING_STREAK, streak).catch(() => {});
  return streak;
}
