/** Scores and achievements. The app has no game service yet, and answers as on a device without one. */
export const Leaderboards = {
  /** Whether the course has scoreboards and the device a game service. */
  isAvailable: (): boolean => false,
  isGameServicesAvailableAndEnabled: (): boolean => false,
  async setupGameCenter(_showLeaderboard: boolean): Promise<void> {},
  /** Signs in, unless the learner is signed in already. */
  async login(): Promise<void> {},
  /** Says that the scoreboards do not open, and what may help. */
  showErrorMessage(): void {},

  isLoggedIn: (): boolean => false,

  leaderboardCardsReviewed: 'grp.test.kavatrilo.cards.reviewed',
  /** Adds to the score that the learner has there. */
  updateLeaderboardScore(_leaderboard: string, _score: number): void {},
  submitScoreCardsKnownLeaderboard(_count: number): void {},
  submitScoreCardsMatureLeaderboard(_count: number): void {},
  submitScoreCardsDailyAverageLeaderboard(_tenths: number): void {},
  submitScoreBestLearningStreakLeaderboard(_days: number): void {},
  submitScoreWeeklyLeaderboardCardsLearned(_count: number): void {},
  submitScoreWeeklyLeaderboardCardsReviewed(_count: number): void {},
  checkAchievementsForCardsKnown(_count: number): void {},
  checkIfReachedLearningStreakAchievements(_days: number, _unlock: boolean): void {},
};
