/*
 * Sends the learner's figures to the leaderboards one after another, once a log-in has succeeded.
 * Figures that say nothing yet are left out: no mature cards, no daily average, a streak of one
 * day or less. The weekly board depends on whether the session was a review or a learning session.
 */
import { Logger } from '../../utils/base/Logger';
import { Statistics } from '../../utils/learning/Statistics';
import { DAOProxy } from '../../utils/placeholders/DAOProxy';
import { Leaderboards } from '../../utils/social/Leaderboards';

/** Tells the phone's game service where the learner stands. A learner who does not log in is left in peace. */
export async function submitScores(isReview: boolean, known: number, mature: number): Promise<void> {
  if (!Leaderboards.isGameServicesAvailableAndEnabled()) return;
  try {
    // Only the log-in is caught. If a later awaited step fails, submitScores rejects and the
    // scores after it are not sent.
    await Leaderboards.login();
  } catch (error) {
    return Logger.warn(`No scores without a log-in: ${error}`);
  }
  await Leaderboards.checkAchievementsForCardsKnown(known);
  Leaderboards.submitScoreCardsKnownLeaderboard(known);
  await submitDailyAverage();
  if (mature > 0) Leaderboards.submitScoreCardsMatureLeaderboard(mature);
  await submitBestLearningStreak();
  if (isReview) Leaderboards.submitScoreWeeklyLeaderboardCardsReviewed(await Statistics.getWeeklyNumberOfCardsReviewed());
  else Leaderboards.submitScoreWeeklyLeaderboardCardsLearned(await Statistics.getWeeklyNumberOfCardsLearned());
}

/** In tenths: a scoreboard holds whole numbers. */
async function submitDailyAverage(): Promise<void> {
  const cardsByDay = await DAOProxy.get_nbCardsByDay();
  // An average of 2.5 cards a day becomes 25.
  if (cardsByDay > 0) Leaderboards.submitScoreCardsDailyAverageLeaderboard(Math.round(10 * cardsByDay));
}

async function submitBestLearningStreak(): Promise<void> {
  const days = await Statistics.getAllTimeLearningStreak();
  if (days <= 1) return;
  Leaderboards.submitScoreBestLearningStreakLeaderboard(days);
  await Leaderboards.checkIfReachedLearningStreakAchievements(days, true);
}
