import '../../../test/phone';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { permissions } from '../../platform/permissions';
import { UI } from '../base/UI';
import { ZORV } from '../base/ZORV';
import { Scheduler } from './Scheduler';

const MINUTE_MS = 60_000;
const { phone } = window;
const opened: unknown[] = [];
ZORV.on('gotoURL', (route) => opened.push(route));
ZORV.course.open();

type Native = { body: string; sound?: string; isExactNotification: boolean; schedule: { at: string } };
const armed = async () => ((await phone.plugins.LocalNotifications!.getPending!({})) as { notifications: Native[] }).notifications;
const armedTimes = async () => (await armed()).map(({ schedule }) => Date.parse(schedule.at));
const pass = (minutes: number) => vi.advanceTimersByTimeAsync(minutes * MINUTE_MS);

async function setIn(minutes: number): Promise<number> {
  const time = Date.now() + minutes * MINUTE_MS;
  await Scheduler.set('road', new Date(time), 'road/play', 'Time to learn');
  return time;
}

async function tap(notification: unknown): Promise<void> {
  phone.emit('LocalNotifications', 'localNotificationActionPerformed', { actionId: 'tap', notification });
  await pass(0);
}

async function startAt(timeMs: number): Promise<void> {
  // The app was closed meanwhile.
  vi.clearAllTimers();
  vi.setSystemTime(timeMs);
  phone.calls.length = 0;
  Scheduler.init();
  await pass(0);
}

const wasArmed = () => phone.calls.some(({ method }) => method === 'schedule');

describe.each(['android', 'ios'] as const)('on %s', (platform) => {
  beforeEach(async () => {
    phone.become(platform);
    await permissions.notifications.request();
    vi.useFakeTimers();
    UI.leaveWithoutAsking = vi.fn();
    opened.length = 0;
    await startAt(Date.now());
  });

  afterEach(async () => {
    vi.restoreAllMocks();
    await Scheduler.remove('road');
    vi.useRealTimers();
  });

  it.each([20, 45])('an alarm that is moved to %i minutes ahead rings then, and once', async (minutes) => {
    await setIn(10);
    const time = await setIn(minutes);
    const [notification] = await armed();
    expect(await armed()).toMatchObject([{ body: 'Time to learn', sound: expect.any(String), isExactNotification: platform === 'ios' }]);
    await pass(minutes - 1);
    expect([opened, Scheduler.getTime('road')]).toEqual([[], time]);
    await pass(60);
    await tap(notification);
    expect([opened, Scheduler.getTime('road')]).toEqual([[`road/play/${time}`], undefined]);
    expect(Scheduler.getLastActionTime()).toBe(Date.now());
  });

  it('one that is removed does not ring', async () => {
    await setIn(10);
    await Scheduler.remove('road');
    await pass(60);
    expect([opened, await armed()]).toEqual([[], []]);
  });

  it('one that the phone refuses leaves the earlier one as it was', async () => {
    const time = await setIn(10);
    vi.spyOn(phone.plugins.LocalNotifications!, 'schedule').mockRejectedValue(new Error('not allowed'));
    await expect(setIn(20)).rejects.toThrow('not allowed');
    await expect(setIn(-1)).rejects.toThrow(RangeError);
    expect([Scheduler.getTime('road'), await armedTimes()]).toEqual([time, [time]]);
  });

  it.each([
    // minutes from the alarm to the start → it runs, it is armed again
    [3, true, false],
    [10, false, false],
    [-600, false, true],
  ])('a start %i minutes after it runs it: %s', async (minutes, runs, isArmedAgain) => {
    const time = await setIn(700);
    await startAt(time + minutes * MINUTE_MS);
    expect([opened.length === 1, wasArmed(), Scheduler.getTime('road') === time]).toEqual([runs, isArmedAgain, isArmedAgain]);
  });

  it('a tap runs it however late, without the question of the screen on show', async () => {
    const time = await setIn(45);
    await startAt(time + 3000 * MINUTE_MS);
    const [notification] = await armed();
    await tap(notification);
    await tap(notification);
    expect(opened).toEqual([`road/play/${time}`]);
    expect(UI.leaveWithoutAsking).toHaveBeenCalledOnce();
  });

  it("a tap on an earlier alarm's notification does not run the present one", async () => {
    await setIn(45);
    const [earlier] = await armed();
    const time = await setIn(90);
    await tap(earlier);
    expect([opened, Scheduler.getTime('road')]).toEqual([[], time]);
  });

  it.each(['{"road":', '[1]', '{"road":null}'])('unreadable schedules are none: %s', async (text) => {
    localStorage.setItem('schedules', text);
    await startAt(Date.now());
    expect(Scheduler.getTime('road')).toBeUndefined();
    const time = await setIn(45);
    expect(await armedTimes()).toEqual([time]);
  });
});
