import { gameServices } from '../../platform/gameServices';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { CachedVariable } from '../variables/CachedVariable';
import * as ids from './gameIds';
import * as player from './gamePlayer';

const { boards } = ids;
const LOGIN_MASK_MS = 3000;

/** The last change of a score that was read first. The next one reads after it. */
let lastChange = Promise.resolve();

/** What the service does not take is not tried again, and holds up nothing. */
const noteFailure = (error: unknown) => Logger.warn(`The game service failed: ${error}`);

const boardId = (id: string) => (Device.isIOS ? id : ids.getAndroidEquivalentLeaderboardId(id));
const submitTo = (id: string) => (score: number) => void Leaderboards.submitScore(id, score);

/** `next` answers the score to send, if there is one. */
function changeScore(id: string, next: (current: number) => number | undefined): Promise<void> {
  const change = async () => {
    const current = await Leaderboards.getPlayerScore(id);
    const score = current === undefined ? undefined : next(current);
    if (score !== undefined) await Leaderboards.submitScore(id, score);
  };
  lastChange = lastChange.then(change).catch(noteFailure);
  return lastChange;
}

/** All of them each time: the service cannot be asked which are unlocked. */
async function unlockReached(achievements: ids.Achievement[], count: number, onAndroid: (id: string) => string): Promise<void> {
  const reached = achievements.filter(({ value }) => value <= count);
  await Promise.all(reached.map(({ name }) => Leaderboards.unlockAchievement(Device.isIOS ? name : onAndroid(name))));
}

/** Scores and achievements at the phone's game service. Whoever sends asks `isGameServicesAvailableAndEnabled` first. */
export const Leaderboards = {
  ...boards,
  ...player,

  isGameCenterAvailable: (): boolean => gameServices.isAvailable() && (Device.isIOS || (Device.isAndroid && ids.hasAndroidIds())),
  isAvailable: (): boolean => Localization.LOCALIZED.HAS_LEADERBOARD && Leaderboards.isGameCenterAvailable(),

  isGameServicesAvailableAndEnabled(): boolean {
    if (!Leaderboards.isGameCenterAvailable() || !CachedVariable.getIsLoaded()) return false;
    const isEnabled = CachedVariable.get(CONST.GAME_SERVICES_ENABLED_VARIABLE);
    // A write that fails is logged there, and leaves them off.
    if (isEnabled === undefined) CachedVariable.set(CONST.GAME_SERVICES_ENABLED_VARIABLE, false).catch(() => {});
    return isEnabled === true;
  },

  /** Logs in if need be. Only a learner who has asked for the boards hears of a failure. */
  async setupGameCenter(showLeaderboard: boolean): Promise<void> {
    if (!Leaderboards.isGameCenterAvailable()) return player.showAlertMessage(STR.gameCenterNotAvailable);
    if (!(await player.isLoggedIn())) UI.busy(STR.whileLoadingCaption, LOGIN_MASK_MS);
    if (!showLeaderboard) await player.login().catch(noteFailure);
    else if (await player.loginOrTell()) await Leaderboards.showDefaultLeaderboardUI();
  },

  showDefaultLeaderboardUI: () => gameServices.showLeaderboard({}).catch(player.showErrorMessage),
  showLeaderboard: (leaderboardId: string) => gameServices.showLeaderboard({ leaderboardId }).catch(player.showErrorMessage),
  showAchievements: () => gameServices.showAchievements().catch(player.showErrorMessage),

  submitScore: (id: string, score: number) => gameServices.submitScore({ leaderboardId: boardId(id), score }).catch(noteFailure),
  submitScoreCardsKnownLeaderboard: submitTo(boards.leaderboardCardsKnown),
  submitScoreCardsMatureLeaderboard: submitTo(boards.leaderboardCardsMature),
  submitScoreCardsDailyAverageLeaderboard: submitTo(boards.leaderboardBestDailyAverage),
  submitScoreCardsReviewedLeaderboard: submitTo(boards.leaderboardCardsReviewed),
  submitScoreBestLearningStreakLeaderboard: submitTo(boards.leaderboardBestLearningStreak),
  submitScoreWeeklyLeaderboardCardsLearned: submitTo(boards.leaderboardWeeklyCardsLearned),
  submitScoreWeeklyLeaderboardCardsReviewed: submitTo(boards.leaderboardWeeklyCardsReviewed),

  /** Undefined when the learner does not log in. */
  getPlayerScore: async (id: string): Promise<number | undefined> =>
    (await player.loginOrTell()) ? Leaderboards.getPlayerScoreGeneric(id) : undefined,
  getPlayerScoreGeneric: async (id: string): Promise<number> => Number((await gameServices.getScore({ leaderboardId: boardId(id) })).score),

  /** Adds to the score that the learner has there. */
  updateLeaderboardScore: (id: string, score: number) => changeScore(id, (current) => current + score),
  submitUpdatedScoreIfHigher: (id: string, score: number) => changeScore(id, (current) => (score > current ? score : undefined)),

  /** Resolves when the service has been asked, whose answer may take long. The id is that of the phone's own service. */
  async unlockAchievement(achievementId: string): Promise<void> {
    if (await player.loginOrTell()) gameServices.unlockAchievement({ achievementId }).catch(noteFailure);
  },
  incrementAchievement: (achievementId: string, value: number) =>
    gameServices.incrementAchievement({ achievementId, value }).catch(noteFailure),
  async resetAchievements(): Promise<void> {
    if (Device.isIOS) await gameServices.resetAchievements().catch(noteFailure);
  },

  checkAchievementsForCardsKnown: (count: number) =>
    unlockReached(ids.achievementsForCardsKnown, count, ids.getAndroidEquivalentAchievementId),
  async checkIfReachedLearningStreakAchievements(days: number, unlock: boolean): Promise<void> {
    if (unlock) await unlockReached(ids.achievementsForLearningStreak, days, ids.getAndroidEquivalentStreakAchievementId);
  },
  checkIfStreakMatchesAchievement: (days: number): boolean => ids.achievementsForLearningStreak.some(({ value }) => value === days),
};
