import { Statistics } from '../../utils/learning/Statistics';
import { DAOProxy } from '../../utils/placeholders/DAOProxy';
import { Leaderboards } from '../../utils/social/Leaderboards';

/** Tells the phone's game service where the learner stands. Rejects, with nothing told, when the learner does not sign in. */
export async function submitScores(isReview: boolean, known: number, mature: number): Promise<void> {
  if (!Leaderboards.isGameServicesAvailableAndEnabled()) return;
  await Leaderboards.login();
  Leaderboards.checkAchievementsForCardsKnown(known);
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
  if (cardsByDay > 0) Leaderboards.submitScoreCardsDailyAverageLeaderboard(Math.round(10 * cardsByDay));
}

async function submitBestLearningStreak(): Promise<void> {
  const days = await Statistics.getAllTimeLearningStreak();
  if (days <= 1) return;
  Leaderboards.submitScoreBestLearningStreakLeaderboard(days);
  Leaderboards.checkIfReachedLearningStreakAchievements(days, true);
}
