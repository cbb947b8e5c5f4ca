import { afterEach, expect, it, vi } from 'vitest';
import { CONST } from '../../utils/constants/Constants';
import { DBSQL } from '../../utils/database/DBSQL';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { Leaderboards } from '../../utils/social/Leaderboards';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { submitScores } from './scores';

const DAY_MS = 86_400_000;

afterEach(() => vi.restoreAllMocks());

/** The learner began two days ago, knows five cards, and has reviewed seven. Answers what the game service hears. */
async function play(): Promise<Record<string, number>> {
  await openTestCourse({ cards: Array(5).fill({}) });
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
  await CachedVariable.set(CONST.FIRST_RUN_TIME_VARIABLE, Date.now() - 2 * DAY_MS);
  await addProgress([1, 2, 3, 4, 5]);
  await DBSQL.run('DELETE FROM stat');
  const insert = 'INSERT INTO stat (date, name, value) VALUES (?, ?, ?)';
  await DBSQL.run(insert, [Date.now() - DAY_MS, 'nbCardKnown', '5']);
  await DBSQL.run(insert, [Date.now(), 'nbCardReviewed', '7']);

  const scores: Record<string, number> = {};
  vi.spyOn(Leaderboards, 'isGameServicesAvailableAndEnabled').mockReturnValue(true);
  for (const name of Object.keys(Leaderboards).filter((one) => one.startsWith('submitScore')))
    vi.spyOn(Leaderboards, name as 'submitScoreCardsKnownLeaderboard').mockImplementation((score) => {
      scores[name.replace(/submitScore|Leaderboard/g, '')] = score;
    });
  return scores;
}

it.each([
  // after a review, mature cards → the scores that differ
  [false, 0, { WeeklyCardsLearned: 5 }],
  [true, 2, { WeeklyCardsReviewed: 7, CardsMature: 2 }],
])('submits the scores of a session, review: %s, with %i mature cards', async (isReview, mature, own) => {
  const scores = await play();
  await submitScores(isReview, 5, mature);
  expect(scores).toEqual({ CardsKnown: 5, CardsDailyAverage: 25, BestLearningStreak: 2, ...own });
});

it('submits nothing for a learner who does not sign in', async () => {
  const scores = await play();
  vi.spyOn(Leaderboards, 'login').mockRejectedValue(new Error('cancelled'));
  await expect(submitScores(false, 5, 0)).rejects.toThrow();
  expect(scores).toEqual({});
});
