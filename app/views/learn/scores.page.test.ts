/*
 * Runs submitScores against a simulated phone and a test course, then reads from the phone's call
 * log which scores arrived. Each test begins with play, which sets up the learner's progress and
 * empties that log; scoresSent reads it afterwards. The phone and the cached variables are shared
 * between tests, so play has to come first.
 */
import '../../../test/phone';
import { expect, it } from 'vitest';
import { CONST } from '../../utils/constants/Constants';
import { DBSQL } from '../../utils/database/DBSQL';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { Device } from '../../utils/device/Device';
import { Leaderboards } from '../../utils/social/Leaderboards';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { submitScores } from './scores';

const DAY_MS = 86_400_000;

type Score = { leaderboardId: string; score: number };

/** The learner began two days ago, knows five cards, and has reviewed seven. Game services are on. */
async function play(): Promise<void> {
  await openTestCourse({ cards: Array(5).fill({}) });
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
  // Five known cards over two days make 2.5 a day, which is sent as 25.
  await CachedVariable.set(CONST.FIRST_RUN_TIME_VARIABLE, Date.now() - 2 * DAY_MS);
  await addProgress([1, 2, 3, 4, 5]);
  // Leaves the two rows below, one for yesterday and one for today, as the whole history.
  await DBSQL.run('DELETE FROM stat');
  const insert = 'INSERT INTO stat (date, name, value) VALUES (?, ?, ?)';
  await DBSQL.run(insert, [Date.now() - DAY_MS, 'nbCardKnown', '5']);
  await DBSQL.run(insert, [Date.now(), 'nbCardReviewed', '7']);

  await CachedVariable.set(CONST.GAME_SERVICES_ENABLED_VARIABLE, true);
  window.phone.become('ios');
  await Device.init();
  await Leaderboards.logout();
  window.phone.learner.agrees = true;
  window.phone.calls.length = 0;
}

function scoresSent(): Record<string, number> {
  const sent = window.phone.calls.flatMap(({ method, options }) => (method === 'submitScore' ? (options as Score) : []));
  // A second score for the same board would replace the first here.
  return Object.fromEntries(sent.map(({ leaderboardId, score }) => [leaderboardId.replace('grp.test.kavatrilo.', ''), score]));
}

it.each([
  // after a review, mature cards → the scores that differ
  [false, 0, { 'weekly.cards.learned': 5 }],
  [true, 2, { 'weekly.cards.reviewed': 7, 'cards.mature': 2 }],
])('submits the scores of a session, review: %s, with %i mature cards', async (isReview, mature, own) => {
  await play();
  await submitScores(isReview, 5, mature);
  // Polled, because submitScores does not wait for the submissions it starts. The match is exact:
  // with 0 mature cards, an entry for them would fail.
  await expect.poll(scoresSent).toEqual({ 'cards.known': 5, 'best.daily.average': 25, 'best.learning.streak': 2, ...own });
});

it('submits nothing for a learner who does not log in', async () => {
  await play();
  window.phone.learner.agrees = false;
  await submitScores(false, 5, 0);
  // A failed log-in returns before any submission starts, so one look is enough.
  expect(scoresSent()).toEqual({});
});
