/*
 * Checks how the app takes being left and returned to: pauses, the keyboard, links, alarms, the
 * counting of use, and the reload after more than two hours away. Most tests get a phone at home
 * from openPhone, move its clock with pass, send it events with emit, and then read the page's
 * address, its splash screen calls or its stored usage. A mark on the window, or a wait for the
 * load event, tells whether the page was replaced. No test really waits for hours: the page's
 * clock is moved instead.
 */
import type { Page } from 'playwright';
import { describe, expect, test } from 'vitest';
import { answer } from './answer';
import { type Options, openApp } from './app';
import { Learner } from './Learner';

/** Opens the app, and notes what its app object hears from then on. */
async function listenToApp(options: Options) {
  // The listener imports a module by its source path, which takes the development server.
  const page = await openApp({ ...options, development: true });
  await page.locator('.panel.active > *').first().waitFor();
  // As a text, since the test runner would take the import for its own.
  await page.evaluate(`import('/app/utils/base/ZORV.ts').then(({ ZORV }) => {
    window.heard = [];
    for (const event of ['app-paused', 'app-resumed', 'showKeyboard', 'hideKeyboard'])
      ZORV.on(event, (payload) => heard.push([event, payload].join(' ').trim()));
  })`);
  return page;
}

const leaveAndComeBack = (page: Page) =>
  page.evaluate(() => {
    // The property on the document itself hides the browser's read-only one. It has to be
    // configurable, or the second round could not define it again.
    for (const hidden of [true, false]) {
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }
  });

const visitTextField = (page: Page) =>
  page.evaluate(() => {
    const field = document.body.appendChild(document.createElement('input'));
    field.focus();
    field.blur();
  });

const pauseAndResume = ['app-paused', 'app-resumed'];

test.each<[string, Options, string[]]>([
  ['a browser', {}, pauseAndResume],
  ['an Android phone', { phone: 'android' }, [...pauseAndResume, 'showKeyboard 300', 'hideKeyboard']],
  ['an iPhone', { phone: 'ios' }, [...pauseAndResume, 'showKeyboard 300', 'hideKeyboard']],
  ['a phone without the keyboard plugin', { phone: 'ios', path: '?without=Keyboard' }, pauseAndResume],
])('what happens to the app on %s reaches it once', async (_, options, events) => {
  const page = await listenToApp(options);
  await leaveAndComeBack(page);
  await visitTextField(page);
  // Comparing the whole list in order also catches an event that arrives twice. An event without a
  // payload is noted as its bare name, since the join leaves a trailing space that is trimmed.
  expect(await page.evaluate('heard')).toEqual(events);
});

test("an iPhone's page that the keyboard has pushed up comes back when the fields are left, and not before the tap has counted", async () => {
  const learner = await Learner.open({ phone: 'ios', path: '#card/new/userCat_800' });
  const field = (name: string) => learner.screen.locator(`textarea[name="${name}"]`);
  await field('translation').fill('gnu');
  await learner.page.evaluate(() => {
    // Makes the page taller than the screen, so that it can scroll at all; the 100 pixels then
    // play the keyboard's push.
    document.documentElement.style.cssText = 'height: 200dvh; overflow: visible';
    scrollTo(0, 100);
  });
  // Focus moves from one field to the other here, which must not count as leaving the fields: the
  // page stays at 100.
  await field('original').fill('el ñu');
  expect(await learner.page.evaluate('scrollY')).toBe(100);
  await learner.tap('Save');
  await answer(learner, 'Flashcard saved', 'No');
  expect(await learner.page.evaluate('scrollY')).toBe(0);
});

const MINUTE_MS = 60_000;
const TAP = 'localNotificationActionPerformed';

/** A phone at home whose clock shows only the time that the test sets. Timers still run. */
async function openPhone(phone: Options['phone'], development = false) {
  // Starting at eight leaves room in the day: the longest absence below, 600 minutes, ends at
  // 18:00, so midnight does not split the day's count.
  let nowMs = new Date().setHours(8, 0, 0, 0);
  const learner = await Learner.open({ phone, development, before: (page) => page.clock.setFixedTime(nowMs) });
  await learner.seesAtHome(0, 'Learn');
  const { page } = learner;
  // A reload wipes this mark, so finding it later proves that the page is still the same one.
  await page.evaluate('window.isFirstPage = true');
  return {
    learner,
    page,
    // Steps add up: after 4 and then 6 minutes the page reads 8:10.
    pass(ms: number) {
      nowMs += ms;
      return page.clock.setFixedTime(nowMs);
    },
    /** Events of the phone, as plugin, name and data, all in one turn. */
    emit: (...events: [string, string, unknown?][]) =>
      page.evaluate((events) => {
        for (const event of events) window.phone.emit(...event);
      }, events),
    splashCalls: () =>
      page.evaluate(() => window.phone.calls.filter(({ plugin }) => plugin === 'SplashScreen').map(({ method }) => method)),
  };
}

const pause: [string, string] = ['App', 'pause'];
const resume: [string, string] = ['App', 'resume'];

/**
 * Kept as text because it imports a source module inside the page, so the phone has to be opened
 * in development. It lets the database settle before it reads, or a pending write could be missed.
 */
const readUsage = `(async () => {
  const { DBSQL } = await import('/app/utils/database/DBSQL.ts');
  await DBSQL.whenSettled();
  const rows = await DBSQL.select(\`SELECT name, value FROM stat WHERE name = 'dailyAppTime'
    UNION ALL SELECT name, value FROM variable WHERE name LIKE 'TotalApp%'\`);
  return Object.fromEntries(rows.map(({ name, value }) => [name, Number(value)]));
})()`;

describe.each(['android', 'ios'] as const)('on %s', (phone) => {
  test('ten minutes of use count once, and 120 minutes away reload nothing', async () => {
    const { page, pass, emit, splashCalls } = await openPhone(phone, true);
    await pass(4 * MINUTE_MS);
    // As a sync does that has brought variables.
    await page.evaluate(`import('/app/utils/variables/CachedVariable.ts').then(({ CachedVariable }) => CachedVariable.loadAll())`);
    // With the four minutes before the variables were loaded anew, these six make the 600 seconds
    // expected below. Counting the absence too would give 7800.
    await pass(6 * MINUTE_MS);
    await emit(pause);
    await pass(120 * MINUTE_MS);
    await page.evaluate(`dispatchEvent(new Event('beforeunload'))`);
    await emit(resume, pause, resume);
    expect(await page.evaluate(readUsage)).toEqual({ dailyAppTime: 600, TotalAppTime: 600, TotalAppUsages: 4 });
    expect(await splashCalls()).toEqual(['hide', 'hide']);
  });

  // Two shapes of the target in a notification, one with a query and one with a bar; both have to
  // lead to the progress screen.
  const data = phone === 'ios' ? '#progress?evergreen=all' : '#progress|es';

  test.each<[string, [string, string, unknown]]>([
    ['link', ['App', 'appUrlOpen', { url: 'app_deeplink://#progress' }]],
    ['notification', ['LocalNotifications', TAP, { actionId: 'tap', notification: { extra: { data } } }]],
  ])('one second more reloads, and the %s that ended it is followed afterwards, once', async (_, event) => {
    const { learner, page, pass, emit } = await openPhone(phone);
    await emit(pause);
    // The test above stays at exactly 120 minutes and keeps its page; this one second crosses the
    // limit.
    await pass(120 * MINUTE_MS + 1000);
    await emit(event);
    // The wait for the load begins before the event is sent, or a quick reload could be missed.
    await Promise.all([page.waitForEvent('load'), emit(resume)]);
    await learner.arrivesAt('progress');

    // A second long absence, this time without a link or notification. It has to end at home with
    // an empty hash, which shows that the first target was used up.
    await emit(pause);
    await pass(121 * MINUTE_MS);
    await Promise.all([page.waitForEvent('load'), emit(resume)]);
    await learner.seesAtHome(0, 'Learn');
    expect(new URL(page.url()).hash).toBe('');
  });

  test.each([
    ['before', ['hide']],
    ['after', ['hide', 'show', 'hide']],
  ])('no reload follows the tap on an alarm, told %s the resume', async (order, splash) => {
    const { page, pass, emit, splashCalls } = await openPhone(phone);
    const atMs = (await page.evaluate(() => Date.now())) + 60 * MINUTE_MS;
    await page.evaluate((time) => localStorage.setItem('schedules', JSON.stringify({ road: { time, url: 'road/play' } })), atMs);
    await emit(pause);
    // Far beyond the two hours, so nothing but the tap can keep the page from reloading.
    await pass(600 * MINUTE_MS);
    const tap: [string, string, unknown] = [
      'LocalNotifications',
      TAP,
      { actionId: 'tap', notification: { extra: { alarm: 'road', atMs } } },
    ];
    // Both events go out in one call, so that no round trip to the test comes between them. When
    // the resume is first, the splash screen has already come up and must go again, hence the
    // longer list.
    await (order === 'before' ? emit(tap, resume) : emit(resume, tap));
    await expect.poll(splashCalls).toEqual(splash);
    expect(await page.evaluate('[window.isFirstPage, location.hash]')).toEqual([true, `#road/play/${atMs}`]);
  });
});

test('a card that is being typed holds the reload back', async () => {
  const { learner, pass, emit, splashCalls } = await openPhone('android');
  await learner.goTo('card/new/userCat_800');
  const field = learner.screen.locator('textarea[name="original"]');
  await field.fill('el ñu');
  await emit(pause);
  await pass(121 * MINUTE_MS);
  await emit(resume);
  // The single 'hide' is from the start: the splash screen did not come up again, and the typed
  // text is still there.
  expect([await splashCalls(), await field.inputValue()]).toEqual([['hide'], 'el ñu']);
});

test('neither an alarm nor a link to another course takes a typed card without a question', async () => {
  const { learner, page, emit } = await openPhone('android');
  await learner.goTo('card/new/userCat_800');
  const field = learner.screen.locator('textarea[name="original"]');
  await field.fill('el ñu');
  const atMs = await page.evaluate(() => Date.now());
  await page.evaluate((time) => localStorage.setItem('schedules', JSON.stringify({ road: { time, url: 'road/play' } })), atMs);
  await emit(['LocalNotifications', TAP, { actionId: 'tap', notification: { extra: { alarm: 'road', atMs } } }]);
  await answer(learner, 'Unsaved changes', 'No');
  // The pause and resume follow the link in the same turn. The learner then agrees to the other
  // course but refuses to give up the card, and that refusal has to win.
  await emit(['App', 'appUrlOpen', { url: 'app_deeplink://fr' }], pause, resume);
  await answer(learner, 'another course', 'Yes');
  await answer(learner, 'Unsaved changes', 'No');
  expect([await page.locator('#busy').isVisible(), await field.inputValue()]).toEqual([false, 'el ñu']);
});

test('the reload waits for a write that is under way', async () => {
  const { page, pass, emit } = await openPhone('android', true);
  await emit(pause);
  await pass(121 * MINUTE_MS);
  // The phone takes longer over each commit than the reload would wait by itself.
  await page.evaluate(`{
    const database = phone.plugins.CapacitorSQLite;
    const commit = database.commitTransaction;
    database.commitTransaction = (options) => new Promise((done) => setTimeout(done, 2500)).then(() => commit(options));
    localStorage.TotalAppTime = 60;
  }`);
  await Promise.all([page.waitForEvent('load'), emit(resume)]);
  await page.locator('#navbar_learn').waitFor();
  // Reading fails while the new page is still loading; the catch turns that into undefined, and
  // the poll tries again. Finding 60 in the database shows that the slowed write was finished, not
  // cut off.
  await expect.poll(() => page.evaluate(readUsage).catch(() => {})).toMatchObject({ TotalAppTime: 60, TotalAppUsages: 3 });
});

test('a browser that is closed right after a sleep of the computer does not count the sleep', async () => {
  const page = await openApp({ before: (page) => page.clock.install() });
  await page.locator('#index .btn-main').waitFor();
  await page.waitForFunction('localStorage.LatestRunTime');
  // Moves the time without firing the timers that would have been due, as a sleep does. Of these
  // 28,800 seconds 120 are counted.
  await page.clock.setSystemTime(Date.now() + 480 * MINUTE_MS);
  expect(await page.evaluate(`dispatchEvent(new Event('beforeunload')), Math.round(localStorage.TotalAppTime)`)).toBe(120);
});

test('an alarm that rang just before the start opens its screen', async () => {
  const time = Date.now() - MINUTE_MS;
  const schedules = JSON.stringify({ road: { time, url: 'road/play' } });
  // The schedule must be stored before the app's scripts run, since no tap is sent here. Single
  // quotes can hold the JSON because it contains none.
  const page = await openApp({ phone: 'android', before: (page) => page.addInitScript(`localStorage.schedules = '${schedules}'`) });
  await page.waitForURL(new RegExp(`#road/play/${time}$`));
});

test.each([
  [29, 0],
  [30, 1],
])('with %i known cards and no account the learner is reminded %i time', async (known, times) => {
  const page = await openApp({
    progress: { known },
    before: async (page) => {
      await page.clock.install();
      await page.addInitScript(`localStorage.removeItem('sync_reminder')`);
    },
  });
  await page.locator('#index .btn-main').waitFor();
  // Fires the timers due within two seconds without waiting for them, so with 29 cards a count of
  // 0 does not come from looking too early.
  await page.clock.runFor(2000);
  expect(await page.locator('#modalContainer:not([hidden])').count()).toBe(times);
});
