import '../../../test/phone';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import en from '../../../course/strings/en.json';
import { alarms } from '../../platform/alarms';
import { Latch } from '../../platform/Latch';
import { localNotifications } from '../../platform/localNotifications';
import { random } from '../../platform/random';
import { settings } from '../../platform/settings';
import { DAY_MS, HOUR_MS } from '../base/dates';
import { ZORV } from '../base/ZORV';
import { EVERGREEN_PUSH_MESSAGES, type EvergreenTitle } from '../constants/notifications';
import { DBSQL } from '../database/DBSQL';
import { DynValues } from '../database/DynValues';
import { addProgress } from '../database/dao/testProgress';
import { openTestCourse, type TestCourse } from '../database/testCourse';
import { Localization } from '../localization/Localization';
import { replaceStrings, STR } from '../localization/STR';
import { CachedVariable } from '../variables/CachedVariable';
import { Variable } from '../variables/Variable';
import { Notifications } from './Notifications';

type Platform = 'android' | 'ios';
type Start = TestCourse & { on?: Platform; known?: number; due?: number };

const { phone } = window;
const plugin = phone.plugins.LocalNotifications!;
const HOURS = [24, 48, 72, 120, 168, 720, 1440];

/** In these weeks hardly any country changes its clocks. */
const at = (hour: number, minute = 0, day = 1) => +new Date(2026, 5, day, hour, minute);
const planned = async () => (await localNotifications.list()).sort((one, other) => one.atMs - other.atMs);
const texts = async () => (await planned()).map(({ text }) => text);
const asked = (name: string) => phone.calls.filter(({ plugin }) => plugin === name).map(({ method, options }) => [method, options]);
const timesCalled = (name: string) => phone.calls.filter(({ method }) => method === name).length;

/** Reminders are on and allowed. Their texts are their own keys, unless a test loads the English ones. */
async function start({ on = 'android', known = 0, due = 0, ...course }: Start = {}): Promise<void> {
  phone.become(on);
  const ids = Array.from({ length: known }, (_, index) => index + 1);
  await openTestCourse({ cards: ids.map(() => ({})), ...course });
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
  await addProgress(ids.slice(0, due), { due: 1 });
  await addProgress(ids.slice(due), { due: (Date.now() + 100 * DAY_MS) / 1000 });
  ZORV.course.open();
  await DynValues.refreshValues();
  await Variable.setLocalNotificationsActivated(true);
  await plugin.requestPermissions!({});
  Notifications.init();
  ZORV.trigger('dbIsReady');
}

/** The phone has not been asked yet. The learner answers when the latch opens. */
function withOpenPermission(answer: 'granted' | 'denied'): Latch {
  const answered = new Latch();
  let display = 'prompt';
  vi.spyOn(plugin, 'checkPermissions').mockImplementation(() => ({ display }));
  vi.spyOn(plugin, 'requestPermissions').mockImplementation(async () => {
    await answered.when();
    display = answer;
    return { display };
  });
  return answered;
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: at(14) });
  replaceStrings(Object.fromEntries(Object.keys(en).map((key) => [key, key])));
  phone.calls.length = 0;
});

afterEach(async () => {
  Notifications.stopListening();
  await Notifications.clearAll();
  await localNotifications.cancelAll();
  vi.restoreAllMocks();
});

describe('the reminders', () => {
  const numbered = (name: string, numbers: number[]) => numbers.map((number) => `${name}Notif_${number}`);

  it.each([
    // known, due → the seven texts
    [0, 0, numbered('noCardsKnown', [1, 2, 3, 2, 2, 3, 3])],
    [5, 0, Array(7).fill('noCardsToReview')],
    [60, 50, numbered('cardsToReview', [1, 3, 4, 6, 7, 8, 8])],
    [60, 51, numbered('cardsToReview', [2, 2, 5, 6, 7, 8, 8])],
  ])('for %i known cards and %i due', async (known, due, keys) => {
    vi.spyOn(random, 'next').mockReturnValue(0.5);
    await start({ known, due });
    await Notifications.refresh();
    expect(await texts()).toEqual(keys);
  });

  it.each([
    // the refresh → the time of day of all seven
    [0, 0, 12],
    [9, 59, 21],
    [10, 0, 10],
    [23, 59, 23],
  ])('of a refresh at %i:%i come in hour %i, and that time is their id', async (hour, minute, shownAt) => {
    vi.setSystemTime(at(hour, minute));
    await start();
    await Notifications.refresh();
    const times = HOURS.map((hours) => at(shownAt, minute, 1 + hours / 24));
    expect(await planned()).toMatchObject(times.map((atMs) => ({ atMs, id: `${atMs}` })));
  });

  it('count what is due before they are moved, up to what a review offers', async () => {
    vi.setSystemTime(at(3));
    replaceStrings(en);
    await start({ on: 'ios', known: 120, due: 7 });
    await DBSQL.run('UPDATE card_stat SET due = ? WHERE card_id > 7', [at(8, 0, 2) / 1000]);
    STR.cardsToReviewNotif_2 = '<p>{nbToReview} of {nbCardsKnown}</p>';
    await Notifications.refresh();
    expect((await planned()).slice(0, 2)).toMatchObject([
      { title: '🇪🇸 Spanish', text: expect.stringMatching(/only have 7 flashcards .* in Spanish\.$/), badge: 7, data: 'es' },
      { text: '50+ of 120', badge: 50 },
    ]);
  });

  it('come 15 seconds apart in a test run, at night too, and leave no gap for a missing text', async () => {
    vi.setSystemTime(at(3));
    await start({ known: 5, due: 5 });
    Reflect.deleteProperty(STR, 'cardsToReviewNotif_3');
    await Notifications.refresh(10_000, true);
    const keys = numbered('cardsToReview', [1, 4, 6, 7, 8, 8]);
    expect(await planned()).toMatchObject(keys.map((text, index) => ({ text, atMs: at(3) + (index + 1) * 15_000 })));
  });
});

it.each([
  // days, due, hours since learning and since reviewing → in how many hours what comes
  [0, 1, 90, 90, []],
  [1, 0, 10, 10, [[20, 'learn for 2']]],
  [4, 1, 20, 20, [[20, 'review for 5']]],
  [
    5,
    1,
    17,
    17,
    [
      [2, 'keep 5'],
      [20, 'review for 6'],
    ],
  ],
  [
    6,
    1,
    20,
    26,
    [
      [2, 'keep 6'],
      [20, 'review for 7'],
    ],
  ],
  [6, 1, 24, 26, [[20, 'review for 7']]],
  [6, 1, 16, 20, [[20, 'review for 7']]],
  [6, 1, 20, undefined, [[20, 'review for 7']]],
])('a streak of %i days with %i due, %i and %s hours idle', async (days, due, learnt, reviewed, expected) => {
  // Both come in the quiet hours.
  vi.setSystemTime(at(5));
  await start({ known: 5, due });
  Object.assign(STR, {
    LearnCardsIncreaseStreak: 'learn for {NUM_DAYS}',
    ReviewCardsIncreaseStreak: 'review for {NUM_DAYS}',
    notificationAboutToLooseStreak: 'keep {currentStreak}',
  });
  const addRow = (name: string, hoursAgo: number, value: number) =>
    DBSQL.run('INSERT INTO stat (date, name, value) VALUES (?, ?, ?)', [at(5) - hoursAgo * HOUR_MS, name, `${value}`]);
  await DBSQL.run('DELETE FROM stat');
  for (let day = 0; day < days; day++) await addRow('nbCardKnown', learnt + 24 * day, 100 - day);
  if (reviewed) await addRow('nbCardReviewed', reviewed, 10);
  await Notifications.refresh();
  expect((await planned()).slice(0, -7).map(({ atMs, text }) => [(atMs - at(5)) / HOUR_MS, text])).toEqual(expected);
});

it.each([
  // hours since each day of learning, saved streak → what comes
  [[1, 49, 73], 2, ['learn for 2']],
  [[49], 1, []],
])('after learning %j hours ago, the invitation promises what home will show', async (hours, saved, expected) => {
  vi.setSystemTime(at(5));
  await start({ known: 5 });
  STR.LearnCardsIncreaseStreak = 'learn for {NUM_DAYS}';
  await CachedVariable.set('currentLearningStreak', saved);
  await DBSQL.run('DELETE FROM stat');
  for (const ago of hours) await DBSQL.run("INSERT INTO stat (date, name, value) VALUES (?, 'nbCardKnown', '5')", [at(5) - ago * HOUR_MS]);
  await Notifications.refresh();
  expect((await texts()).slice(0, -7)).toEqual(expected);
});

describe('a rebuild', () => {
  it('follows once on any number of answers, and none on an answer alone', async () => {
    await start();
    await Promise.all([Notifications.refresh(), Notifications.refresh()]);
    DynValues.invalidateNumberOfCardsKnown();
    await Notifications.clearAll();
    expect(timesCalled('schedule')).toBe(7);
    await Promise.all([Notifications.refresh(), Notifications.refresh()]);
    expect(timesCalled('schedule')).toBe(14);
  });

  it.each<[Platform, string[]]>([
    ['android', []],
    ['ios', ['fr', 'https://videos.example?evergreen=all']],
  ])('on %s leaves the alarm and %j, and so does switching off in the middle of one', async (on, kept) => {
    await start({ on });
    const atMs = at(20);
    await alarms.replaceAll([{ name: 'road', atMs }]);
    const others = ['fr', 'https://videos.example?evergreen=all', '"es"'];
    await localNotifications.schedule(others.map((data) => ({ id: data, title: '', text: '', atMs, data })));
    const data = async () => (await planned()).map(({ data }) => data);
    await Promise.all([Notifications.refresh(), Notifications.refresh(10_000, true), Notifications.refresh(1, true)]);
    expect(await data()).toEqual([...kept, ...Array(7).fill('es')]);

    const scheduling = new Latch();
    const { schedule } = plugin;
    vi.spyOn(plugin, 'schedule').mockImplementation((options) => {
      scheduling.open();
      return new Promise((resolve) => setTimeout(resolve)).then(() => schedule!(options));
    });
    await Promise.all([Notifications.refresh(1, true), scheduling.when().then(() => Notifications.desactivate())]);
    expect(await data()).toEqual(kept);
    expect(await plugin.getPending!({})).toMatchObject({ notifications: { length: kept.length + 1 } });
  });

  it.each<Platform>(['android', 'ios'])('on %s cancels all once the switch is known to be off on another device', async (on) => {
    await start({ on });
    await Notifications.refresh();
    CachedVariable.clearAllAndReset();
    await Notifications.refresh(1, true);
    expect(await planned()).toHaveLength(7);
    await CachedVariable.init();
    await Variable.setLocalNotificationsActivated(false);
    phone.calls.length = 0;
    await Notifications.refresh(1, true);
    DynValues.trigger('nbCardToReviewUpdated', 3);
    expect([await planned(), asked('Badge')]).toEqual([[], on === 'ios' ? [['clear', undefined]] : []]);
  });

  it('follows a change of language, and asks for nothing', async () => {
    await start({ known: 5 });
    await Notifications.refresh();
    phone.calls.length = 0;
    replaceStrings({ noCardsToReview: 'Apprenez de nouvelles cartes !' });
    Localization.trigger('STRChanged');
    await expect.poll(texts).toEqual(Array(7).fill('Apprenez de nouvelles cartes !'));
    expect(timesCalled('requestPermissions')).toBe(0);
  });

  it.each([
    ['the phone refuses a reminder', () => vi.spyOn(plugin, 'schedule').mockRejectedValueOnce(new Error('Full'))],
    ['the cards cannot be counted', () => DBSQL.run('ALTER TABLE card RENAME TO away')],
  ])('is made up for by the next refresh when %s', async (_, fail) => {
    await start();
    await fail();
    await Notifications.refresh();
    expect(await planned()).toEqual([]);
    await DBSQL.run('ALTER TABLE away RENAME TO card').catch(() => {});
    await Notifications.refresh();
    expect(await planned()).toHaveLength(7);
  });
});

describe('a re-engagement message', () => {
  const send = (title: EvergreenTitle, nbCardsToReview = 0) => Localization.trigger(title, { nbCardsToReview });

  it.each<Platform>(['android', 'ios'])('on %s outlives the rebuilds of a start that has to ask for the permission', async (on) => {
    vi.setSystemTime(at(23, 50));
    replaceStrings(en);
    await start({ on });
    Notifications.init();
    const answered = withOpenPermission('granted');
    const started = Promise.all([on === 'ios' && Notifications.configureIOSNotifications(), Notifications.refresh()]);
    await expect.poll(() => timesCalled('requestPermissions')).toBe(1);
    send('startToReviewFirstNotif_title_3', 120);
    answered.open();
    await started;
    await expect.poll(planned).toHaveLength(8);
    await Notifications.refresh();
    const text = 'You have 120 flashcards waiting for you!';
    // Polling moves the clock by a few seconds at most.
    expect((await planned())[0]).toMatchObject({
      title: 'Your flashcards are ready',
      text,
      atMs: expect.closeTo(at(0, 15, 2), -5),
      data: 'es',
    });
    expect([timesCalled('requestPermissions'), timesCalled('schedule')]).toEqual([1, 8]);
  });

  it.each<[Platform, string, string, 2 | 3 | 4, string?]>([
    // phone, course, interface, message → what a tap hands over
    ['android', 'es', 'fr', 2, 'https://videos.example|es'],
    ['ios', 'en', 'de', 2, 'https://videos.example?evergreen=all'],
    ['ios', 'en', 'it', 2, 'https://italian.example?evergreen=all'],
    ['ios', 'en', 'fr', 4, 'https://podcast.example?evergreen=en-lite'],
    ['ios', 'fr', 'en', 4, undefined],
    ['ios', 'es', 'en', 3, undefined],
  ])('on %s, in the course %s explained in %s, number %i leads to %s', async (on, course, translation, number, data) => {
    Object.assign(EVERGREEN_PUSH_MESSAGES.MESSAGE_2, { DEEPLINK: 'https://videos.example' });
    Object.assign(EVERGREEN_PUSH_MESSAGES.MESSAGE_4, { DEEPLINK: 'https://podcast.example' });
    settings.italianVideoChannelLink = 'https://italian.example';
    await start({ on, localized: { LANGUAGE_ORIGINAL: course }, translation });
    send(`evergreenPushMsg${number}Title`);
    // They are dealt with in their order: once this one is there, so is the other.
    send('startToReviewSecondWeeksNotif_title_1');
    vi.spyOn(plugin, 'schedule');
    const scheduled = () => vi.mocked(plugin.schedule!).mock.calls.map(([{ notifications }]) => notifications[0].extra);
    await expect.poll(() => scheduled().at(-1)?.text).toBe('startToReviewSecondWeeksNotif_text_1');
    expect(scheduled().slice(7, -1)).toMatchObject(data ? [{ text: `evergreenPushMsg${number}Text`, data }] : []);
  });
});

describe('an iPhone', () => {
  it('shows the cards due on its icon, once for each count, until none is due or reminders are off', async () => {
    await start({ on: 'ios' });
    await Notifications.initAndRefresh();
    phone.calls.length = 0;
    for (const due of [120, 3, 0]) DynValues.trigger('nbCardToReviewUpdated', due);
    await Notifications.desactivate();
    await Notifications.setBadgeNumber(3);
    expect(asked('Badge')).toEqual([
      ['set', { count: 50 }],
      ['set', { count: 3 }],
      ['clear', undefined],
      ['clear', undefined],
    ]);
  });

  it('that is new asks for nothing, not through its icon either', async () => {
    await start({ on: 'ios', known: 5, due: 5 });
    await CachedVariable.remove('isLocalNotificationsActivated');
    withOpenPermission('granted');
    phone.calls.length = 0;
    Notifications.init();
    await Promise.all([Notifications.configureIOSNotifications(), DynValues.refreshValues(), Notifications.refresh()]);
    expect([timesCalled('requestPermissions'), timesCalled('schedule'), asked('Badge')]).toEqual([0, 0, []]);
  });
});

it.each<[Platform, object, 'granted' | 'denied', boolean | undefined, boolean[]]>([
  // phone, course, the learner's answer → remote push as recorded, and as switched by on and off
  ['android', {}, 'granted', true, [true, false]],
  ['android', {}, 'denied', false, [false]],
  ['android', { DISABLE_REMOTE_PUSH_NOTIFICATIONS: true }, 'granted', undefined, [false, false]],
  ['ios', {}, 'granted', true, [true, false]],
  ['ios', { B2B: true }, 'granted', undefined, [false, false]],
])('remote push on %s in a course with %j, permission %s', async (on, localized, answer, recorded, switched) => {
  await start({ on, localized });
  withOpenPermission(answer).open();
  await Notifications.activate();
  expect([Notifications.isActivated(), CachedVariable.get('remotePushNotificationsEnabled')]).toEqual([true, recorded]);
  expect(await planned()).toHaveLength(answer === 'granted' ? 7 : 0);
  await Notifications.desactivate();
  expect(asked('PushCampaigns')).toEqual(switched.map((enabled) => ['setEnabled', { enabled }]));
});
