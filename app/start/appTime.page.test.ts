import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ZORV } from '../utils/base/ZORV';
import { DBSQL } from '../utils/database/DBSQL';
import { openTestCourse } from '../utils/database/testCourse';
import { SoundSynthesis } from '../utils/sound/SoundSynthesis';
import { endPeriod, listenForHandsFreeMode, restartPeriod, updateDailyAppTimeOnResume } from './appTime';
import { startCountingActivity, stopCountingActivity } from './browserActivity';

const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);

async function secondsOfToday(): Promise<number> {
  const sql = "SELECT total(value) AS seconds FROM stat WHERE name = 'dailyAppTime' AND date >= ?";
  return Number((await DBSQL.select(sql, [new Date().setHours(0, 0, 0, 0)]))[0]!.seconds);
}

function use(minutes: number): void {
  restartPeriod();
  pass(minutes);
  endPeriod();
}

listenForHandsFreeMode();
ZORV.course.open();

beforeEach(async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 7, 12), toFake: ['Date', 'setInterval', 'clearInterval'] });
  localStorage.clear();
  await openTestCourse();
});

afterEach(() => {
  SoundSynthesis.trigger('hands-free-paused');
  stopCountingActivity();
  vi.useRealTimers();
  localStorage.clear();
});

it("yesterday's leftover and today's time are written once, also by two resumes at a time", async () => {
  use(10);
  expect(localStorage.getItem('DailyAppTime_2026_3_7')).toBe('600');
  pass(24 * 60);
  use(1);
  await Promise.all([updateDailyAppTimeOnResume(), updateDailyAppTimeOnResume()]);
  await updateDailyAppTimeOnResume();
  expect(await secondsOfToday()).toBe(660);
});

it('time that could not be written waits for the next resume', async () => {
  use(10);
  await DBSQL.database!.close();
  await expect(updateDailyAppTimeOnResume()).rejects.toThrow('closed');
  await openTestCourse();
  await updateDailyAppTimeOnResume();
  expect(await secondsOfToday()).toBe(600);
});

it.each([
  [45.5, 2700],
  [61, 0],
])('hands-free with the phone locked for %d minutes adds %i seconds', async (minutes, seconds) => {
  SoundSynthesis.trigger('hands-free-started');
  use(0);
  pass(minutes);
  await updateDailyAppTimeOnResume();
  await updateDailyAppTimeOnResume();
  expect(await secondsOfToday()).toBe(seconds);
});

it.each([
  // event, minutes that the timer is late, hands-free → seconds after two ticks
  ['click', 2, false, 120],
  ['keydown', 0, false, 120],
  ['click', 4, false, 0],
  ['click', 8, true, 120],
  ['mousemove', 0, true, 0],
])(
  'a browser counts a %s with the timer %i minutes late (hands-free: %s) as %i seconds',
  async (event, lateMinutes, isHandsFree, seconds) => {
    if (isHandsFree) SoundSynthesis.trigger('hands-free-started');
    startCountingActivity();
    startCountingActivity();
    document.body.dispatchEvent(new Event(event));
    pass(lateMinutes);
    await vi.advanceTimersByTimeAsync(240_000);
    await DBSQL.whenSettled();
    expect([await secondsOfToday(), vi.getTimerCount()]).toEqual([seconds, 1]);
  },
);
