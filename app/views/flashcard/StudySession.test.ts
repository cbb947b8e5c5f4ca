import { setImmediate as nextTurn } from 'node:timers/promises';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { serverStore } from '../../../server/store/serverStore';
import { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { random } from '../../platform/random';
import { shell } from '../../platform/shell';
import { ZORV } from '../../utils/base/ZORV';
import { DBSQL } from '../../utils/database/DBSQL';
import { DynValues } from '../../utils/database/DynValues';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { Session } from '../../utils/learning/Session';
import { Leaderboards } from '../../utils/social/Leaderboards';
import { openSignedIn } from '../../utils/sync/testSync';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import type { StudyMode } from './Face';
import { type Grade, StudySession } from './StudySession';

const NOON = new Date(2024, 4, 15, 12).getTime();

async function openSession(mode: StudyMode, count: number): Promise<StudySession> {
  await openTestCourse({ cards: Array(count).fill({}) });
  await CachedVariable.loadAll();
  ZORV.course.open();
  const ids = Array.from({ length: count }, (_, index) => index + 1);
  if (mode === 'review') await addProgress(ids, { due: 1 });
  await DynValues.refreshValues();
  await DynValues.resetReviewLimit();
  const lesson = new Cards();
  await lesson.fetch('fromCategory', { categoryParentId: '100' });
  Session.setCardsToLearn(lesson);
  return StudySession.open(mode);
}
const figure = async (name: string) => (await DBSQL.select<{ value: string }>('SELECT value FROM stat WHERE name = ?', [name]))[0]?.value;
/** The figures follow the answer. The engine in memory has them by the next turn of the event loop. */
async function grade(session: StudySession, answer: Grade): Promise<void> {
  await session.grade(answer);
  await nextTurn();
}

beforeEach(() => {
  vi.useFakeTimers({ now: NOON, toFake: ['Date'] });
  vi.spyOn(random, 'next').mockReturnValue(0);
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it.each([
  // where, cards → cards counted as reviewed today after each one passed, and when the learner leaves
  ['phone', 6, ['1', '1', '1'], '3'],
  ['browser', 5, ['1', '2', '3'], '3'],
  ['browser', 4, ['1', '1', '1'], '3'],
])('counts reviews on the way: %s, %i cards', async (where, count, counted, atTheEnd) => {
  vi.spyOn(shell, 'isNative').mockReturnValue(where === 'phone');
  const session = await openSession('review', count);
  await grade(session, 'review');
  expect(await figure('nbCardReviewed')).toBe('0');
  for (const expected of counted) {
    await grade(session, 'hard');
    expect(await figure('nbCardReviewed')).toBe(expected);
  }
  await Promise.all([session.save(), session.save()]);
  expect(await figure('nbCardReviewed')).toBe(atTheEnd);
  expect(CachedVariable.get('lastCompletedDailyStreak')).toBe(NOON);
});

it.each(['review', 'hard'] as const)('a new card counts as known after its first answer, also after "%s"', async (answer) => {
  const session = await openSession('evaluation', 2);
  expect(await DynValues.getNumberOfCardsKnown()).toBe(0);
  await grade(session, answer);
  expect(await DynValues.getNumberOfCardsKnown()).toBe(1);
});

it("in the companion site's frame, which keeps nothing, each answer reaches the server, also from a short list", async () => {
  vi.spyOn(shell, 'isCompanionFrame').mockReturnValue(true);
  await openSignedIn(3);
  const lesson = new Cards();
  await lesson.fetch('fromCategory', { categoryParentId: '100' });
  Session.setCardsToLearn(lesson);
  const session = await StudySession.open('evaluation');
  const sql = "SELECT row_key FROM synced_rows WHERE table_name = 'card_stat'";
  for (const [index, answer] of (['ok', 'ok', 'review'] as const).entries()) {
    await session.grade(answer);
    await vi.waitFor(async () => expect(await serverStore.transaction((run) => run(sql))).toHaveLength(index + 1), 10_000);
  }
});

it('gives the scoreboards each reviewed card once', async () => {
  vi.spyOn(Leaderboards, 'isGameServicesAvailableAndEnabled').mockReturnValue(true);
  vi.spyOn(Leaderboards, 'isLoggedIn').mockResolvedValue(true);
  const allTime = vi.spyOn(Leaderboards, 'updateLeaderboardScore').mockResolvedValue();
  const weekly = vi.spyOn(Leaderboards, 'submitScoreWeeklyLeaderboardCardsReviewed');
  const session = await openSession('review', 2);
  for (const answer of ['review', 'hard', 'hard'] as const) await grade(session, answer);
  await Promise.all([session.finish(), session.save()]);
  expect([allTime.mock.calls, weekly.mock.calls]).toEqual([[[Leaderboards.leaderboardCardsReviewed, 2]], [[2]]]);
});

it('stores nothing while a card is trained, and all its time with the first grade', async () => {
  const session = await openSession('learnTO', 1);
  const card = session.currentCard!;
  const stored = async () => (await Card.load(1))!.attributes;
  for (const [seconds, isPassed] of [
    [5, false],
    [90, true],
  ] as const) {
    vi.setSystemTime(Date.now() + seconds * 1000);
    session.train(isPassed);
  }
  expect(session.currentCard).toBeUndefined();
  expect(await stored()).toMatchObject({ reps: 0, reviewTime: 0, type: -1000 });

  const evaluation = await StudySession.open('evaluation');
  expect(evaluation.currentCard).toBe(card);
  vi.setSystemTime(Date.now() - 10_000);
  await evaluation.grade('ok');
  expect(await stored()).toMatchObject({ reps: 1, reviewTime: 65 });
});

it('goes on with its own cards when another screen has changed the list', async () => {
  const session = await openSession('learnTO', 3);
  const [first, second, third] = Session.getCardsToLearn()!.models;
  session.train(false);
  session.remove(session.currentCard!);
  Session.setCardsToLearn(new Cards());
  session.share();
  expect(Session.getCardsToLearn()!.models).toEqual([first, third]);
  expect(session.currentCard).toBe(third);
  expect(second!.id).toBe(2);
});

it('lets a card go that the learner has set aside on another screen', async () => {
  const session = await openSession('evaluation', 3);
  await addProgress([1], { tState: -50 });
  await session.reload();
  expect([session.currentCard!.id, session.numberLeft]).toEqual([2, '2']);
});

it('says how many cards are left, and whether more are due', async () => {
  const session = await openSession('review', 51);
  expect(session.numberLeft).toBe('50+');
  await session.grade('perfect');
  await session.grade('review');
  expect(session.numberLeft).toBe('49+');
});
