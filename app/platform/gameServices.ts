import { phonePlugin } from './phonePlugin';

/** What a shell's native side has to offer. Ids are those of the phone's service; all that follows `logOut` needs a player. */
export interface GameServicesPlugin {
  isLoggedIn(): Promise<{ isLoggedIn: boolean }>;
  /** Resolves at once for a player who is logged in. Rejects with the code "cancelled" when the learner backs out. */
  logIn(): Promise<void>;
  logOut(): Promise<void>;
  getPlayerImage(): Promise<{ address?: string }>;

  submitScore(options: { leaderboardId: string; score: number }): Promise<void>;
  /** 0 for a player who is not on the board. */
  getScore(options: { leaderboardId: string }): Promise<{ score: number }>;
  /** Without an id, the list of all boards. */
  showLeaderboard(options: { leaderboardId?: string }): Promise<void>;

  unlockAchievement(options: { achievementId: string }): Promise<void>;
  /** Steps on Android, the percentage reached on an iPhone. */
  incrementAchievement(options: { achievementId: string; value: number }): Promise<void>;
  /** iPhone only. */
  resetAchievements(): Promise<void>;
  showAchievements(): Promise<void>;
}

/** The scoreboards and achievements of the phone's system. */
export const gameServices = phonePlugin<GameServicesPlugin>('GameServices');
