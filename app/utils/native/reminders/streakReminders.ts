import { HOUR_MS } from '../../base/dates';
import { CONST } from '../../constants/Constants';
import { DBDAO } from '../../database/DBDAO';
import { Statistics } from '../../learning/Statistics';
import type { Planned } from './addNotification';
import { textOf } from './textOf';

/** Not 24, to keep it apart from the first reminder. */
const INVITATION_HOURS = 20;
const WARNING_HOURS = 2;
const DAYS_WORTH_A_WARNING = 5;
const IDLE_HOURS = { atRisk: 17, lost: 24 };

/** The invitation to add a day to the streak, and the warning before a long one is lost. Neither can wait for the morning. */
export async function streakReminders(nowMs: number): Promise<Planned[]> {
  const streak = await Statistics.getCurrentLearningStreak();
  const nextStreak = await Statistics.getNextLearningStreak();
  const planned: Planned[] = [];
  if (nextStreak > 1) planned.push(await invitation(nowMs + INVITATION_HOURS * HOUR_MS, nextStreak));
  if (streak >= DAYS_WORTH_A_WARNING && (await isAtRisk(nowMs))) planned.push(warning(nowMs + WARNING_HOURS * HOUR_MS, streak));
  return planned.map((one) => ({ ...one, ignoreDisturbingHours: true }));
}

async function invitation(atMs: number, nextStreak: number): Promise<Planned> {
  const due = await DBDAO.get_nbCardToReview_Promise(atMs);
  return { atMs, text: textOf(due ? 'ReviewCardsIncreaseStreak' : 'LearnCardsIncreaseStreak', { NUM_DAYS: nextStreak }), badge: due };
}

const warning = (atMs: number, currentStreak: number): Planned => ({
  atMs,
  text: textOf('notificationAboutToLooseStreak', { currentStreak }),
  badge: 0,
});

async function isAtRisk(nowMs: number): Promise<boolean> {
  const idleHours = Math.min(...(await Promise.all(CONST.LEARNING_STREAK_STAT_NAMES.map((name) => hoursSinceLast(name, nowMs)))));
  return idleHours >= IDLE_HOURS.atRisk && idleHours < IDLE_HOURS.lost;
}

/** 0 without a row that can be read, which rules the warning out. */
async function hoursSinceLast(name: string, nowMs: number): Promise<number> {
  const row = await DBDAO.getMostRecentNamedStatByDate(name).catch(() => undefined);
  return row ? Math.abs(nowMs - row.date) / HOUR_MS : 0;
}
