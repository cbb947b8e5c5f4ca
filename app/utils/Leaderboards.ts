/** Scores and achievements. The app has no game service yet, and answers as on a device without one. */
export const Leaderboards = {
  isGameServicesAvailableAndEnabled: (): boolean => false,
  async setupGameCenter(_showLeaderboard: boolean): Promise<void> {},
};
