import { settings } from '../../platform/settings';
import { Logger } from '../base/Logger';
import { Localization } from '../localization/Localization';

// The app names every board and achievement by its id at Game Center.

const PREFIX = 'grp.test.kavatrilo';

export const boards = {
  leaderboardCardsKnown: `${PREFIX}.cards.known`,
  leaderboardCardsMature: `${PREFIX}.cards.mature`,
  leaderboardBestDailyAverage: `${PREFIX}.best.daily.average`,
  leaderboardCardsReviewed: `${PREFIX}.cards.reviewed`,
  leaderboardBestLearningStreak: `${PREFIX}.best.learning.streak`,
  leaderboardWeeklyCardsLearned: `${PREFIX}.weekly.cards.learned`,
  leaderboardWeeklyCardsReviewed: `${PREFIX}.weekly.cards.reviewed`,
};

/** `value` is the number of cards or days that earns it. */
export type Achievement = { name: string; value: number };

/** In the order in which they are unlocked. */
export const achievementsForCardsKnown = [25, 50, 100, 150, 250, 500, 1000, 2000, 3000, 5, 10, 40, 75, 125, 175, 200, 750, 1500, 2500].map(
  (value): Achievement => ({ name: `${PREFIX}.learn.${value}cards`, value }),
);

export const achievementsForLearningStreak = [2, 3, 4, 5, 6, 7, 8, 9, 10, 15, 20, 25, 50, 75, 100].map(
  (value): Achievement => ({ name: `${PREFIX}.learn.streak.${value}days`, value }),
);

/** Play Games links at most 20 apps to one game, so the courses are spread over two. */
export const isNewSetOfGames = (): boolean => ['ru', 'cn', 'jp', 'ar'].includes(Localization.LOCALIZED.LANGUAGE_ORIGINAL);

const boardIds = Object.values(boards);
const cardsKnownIds = achievementsForCardsKnown.map(({ name }) => name);
const streakIds = achievementsForLearningStreak.map(({ name }) => name);

function androidIds(): Record<string, string[] | undefined> {
  try {
    return Object(JSON.parse(settings.playGamesIds || '{}'));
  } catch (error) {
    Logger.warn(`The table of Play Games ids is no JSON: ${error}`);
    return {};
  }
}

const androidId = (id: string, table = androidIds()) => table[id]?.[Number(isNewSetOfGames())];

/** Only a whole table counts: with a gap, a score would land on another board. */
export function hasAndroidIds(): boolean {
  const table = androidIds();
  return [...boardIds, ...cardsKnownIds, ...streakIds].every((id) => androidId(id, table));
}

/** An id that is not among them counts as the first. */
const equivalentAmong = (ids: string[]) => (id: string) => androidId(ids.includes(id) ? id : ids[0]!) ?? '';

export const getAndroidEquivalentLeaderboardId = equivalentAmong(boardIds);
export const getAndroidEquivalentAchievementId = equivalentAmong(cardsKnownIds);
export const getAndroidEquivalentStreakAchievementId = equivalentAmong(streakIds);
