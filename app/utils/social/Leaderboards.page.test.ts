/*
 * Checks what reaches the phone's game service: whether it counts as available, which ids are
 * sent, and how log-ins and changes of a score follow each other. `openOn` brings a platform and a
 * course into a known state, and `sent` then reads the recorded calls of one method.
 */
import '../../../test/phone';
import { expect, it, vi } from 'vitest';
import { playGamesIds } from '../../../test/playGamesIds';
import { settings } from '../../platform/settings';
import { UI } from '../base/UI';
import { openTestCourse } from '../database/testCourse';
import { Device } from '../device/Device';
import { replaceStrings } from '../localization/STR';
import { Leaderboards } from './Leaderboards';

const { phone } = window;
/**
 * Gives one array of option values for each call, such as ['first:cards.reviewed', 120], in the
 * order of the calls.
 */
const sent = (method: string) => phone.calls.flatMap((call) => (call.method === method ? [Object.values(call.options ?? {})] : []));

async function openOn(platform: 'android' | 'ios' | 'web', language = 'es') {
  phone.become(platform);
  await Device.init();
  await openTestCourse({ localized: { LANGUAGE_ORIGINAL: language } });
  // `Leaderboards` is shared by the tests, so a log-in from an earlier one is ended here. The
  // record is emptied last, so that the set-up does not show in it.
  await Leaderboards.logout();
  settings.playGamesIds = playGamesIds;
  phone.learner.agrees = true;
  phone.calls.length = 0;
}

// An iPhone needs no table of ids. Android needs a complete and readable one: empty, broken or
// lacking one entry, it makes the service unavailable.
it.each([
  ['ios', '', true],
  ['android', playGamesIds, true],
  ['android', '', false],
  ['android', playGamesIds.replace('100days', '99days'), false],
  ['android', '{', false],
  ['web', playGamesIds, false],
] as const)('is available on %s only with the ids that it needs (%#)', async (platform, table, isAvailable) => {
  await openOn(platform);
  settings.playGamesIds = table;
  expect(Leaderboards.isGameCenterAvailable()).toBe(isAvailable);
});

it.each([
  ['ios', 'jp', 'grp.test.kavatrilo.'],
  ['android', 'ko', 'first:'],
  ['android', 'jp', 'second:'],
] as const)('on %s in the course %s, logs in once and unlocks in the order of the list', async (platform, language, game) => {
  await openOn(platform, language);
  await Leaderboards.checkAchievementsForCardsKnown(40);
  // The order is that of the list, not of the numbers, and 40 itself counts as reached. Unlocking
  // does not wait for the service, hence the polling. The four start together and must share one
  // log-in.
  await expect.poll(() => sent('unlockAchievement').flat()).toEqual([25, 5, 10, 40].map((cards) => `${game}learn.${cards}cards`));
  expect(sent('logIn')).toHaveLength(1);
});

it('loses neither of two additions, and lowers no best score', async () => {
  await openOn('android');
  const board = Leaderboards.leaderboardCardsReviewed;
  // None of these waits for the one before; the queue inside has to order them. 0 + 120 = 120,
  // then 120 + 7 = 127; 127 is not higher and sends nothing, 128 is. If both additions read the
  // score at once, one would be lost. Awaiting the last call covers the earlier ones.
  void Leaderboards.updateLeaderboardScore(board, 120);
  void Leaderboards.updateLeaderboardScore(board, 7);
  void Leaderboards.submitUpdatedScoreIfHigher(board, 127);
  await Leaderboards.submitUpdatedScoreIfHigher(board, 128);
  expect(sent('submitScore')).toEqual([120, 127, 128].map((score) => ['first:cards.reviewed', score]));
});

it('tells of a refused log-in once, sends nothing, and asks again the next time', async () => {
  await openOn('ios');
  replaceStrings({ LeaderboardGenericError: 'See help/LANG/PLATFORM' });
  UI.dialog = vi.fn();
  phone.learner.agrees = false;
  await Leaderboards.checkIfReachedLearningStreakAchievements(12, true);
  // Twelve days reach nine achievements, each of which asks for the log-in, yet the learner sees
  // one message.
  expect(UI.dialog).toHaveBeenCalledOnce();
  expect([Leaderboards.prepareMessage(), sent('unlockAchievement')]).toEqual(['See help/en/ios', []]);
  phone.learner.agrees = true;
  // A refusal must not be remembered: the same call now logs in and unlocks all nine.
  await Leaderboards.checkIfReachedLearningStreakAchievements(12, true);
  await expect.poll(() => sent('unlockAchievement')).toHaveLength(9);
});
