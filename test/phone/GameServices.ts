/*
 * Simulates a phone's game services in the page's memory, as a login flag and one score per
 * leaderboard. A login has to come first: pictures, scores, leaderboards and achievements go
 * through the same check and reject without it.
 */
import type { GameServicesPlugin } from '../../app/platform/gameServices';
import { failure } from './parts/failure';
import { learner } from './parts/learner';

const scores = new Map<string, number>();
let isLoggedIn = false;

async function needPlayer() {
  if (!isLoggedIn) throw new Error('No player is logged in.');
}

export default {
  isLoggedIn: async () => ({ isLoggedIn }),

  async logIn() {
    // Someone already logged in passes even when `agrees` is false; only a new login can be
    // cancelled.
    if (!isLoggedIn && !learner.agrees) throw failure('cancelled');
    isLoggedIn = true;
  },

  async logOut() {
    isLoggedIn = false;
  },

  getPlayerImage: () => needPlayer().then(() => ({})),
  // The latest score replaces the one before, even a higher one: 50 and then 30 leaves 30.
  submitScore: ({ leaderboardId, score }) => needPlayer().then(() => void scores.set(leaderboardId, score)),
  getScore: ({ leaderboardId }) => needPlayer().then(() => ({ score: scores.get(leaderboardId) ?? 0 })),
  showLeaderboard: needPlayer,
  unlockAchievement: needPlayer,
  incrementAchievement: needPlayer,
  resetAchievements: needPlayer,
  showAchievements: needPlayer,
} satisfies GameServicesPlugin;
