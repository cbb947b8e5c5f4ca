/*
 * Checks when the app plans its reminders, on both simulated phones and in a browser. The helpers
 * read the outcome from the simulated phone: the pending notifications, and the log of plugin
 * calls in `window.phone.calls`. Where a test calls the app's `Notifications` module directly, it
 * imports the source file in the page, so it needs `development: true`. The first phone test runs
 * without it and works through the settings screen instead.
 */
import type { Page } from 'playwright';
import { describe, expect, test } from 'vitest';
import type { LocalNotification } from '../app/platform/localNotifications';
import type { Options } from './app';
import { Learner } from './Learner';

const HOUR_MS = 3_600_000;

/** As a text, since the test runner would take the import for its own. */
const call = (page: Page, operation: string) =>
  page.evaluate(`import('/app/utils/native/Notifications.ts').then(({ Notifications }) => Notifications.${operation})`);

const held = (page: Page) =>
  page.evaluate(async () => {
    const { notifications } = (await window.phone.plugins.LocalNotifications!.getPending!({})) as {
      notifications: { extra: LocalNotification }[];
    };
    // Sorted by time, so index 0 is the next reminder whatever order the plugin lists them in.
    return notifications.map(({ extra }) => extra).sort((one, other) => one.atMs - other.atMs);
  });

const texts = async (page: Page) => (await held(page)).map(({ text }) => text);

/**
 * The function runs in the page and can't see this scope, so `name` is handed over as an argument.
 */
const callsOf = (page: Page, name: string) =>
  page.evaluate((name) => window.phone.calls.filter(({ method }) => method === name).map(({ options }) => options), name);

/**
 * Undefined if the Badge plugin was never called, which is what the checks on Android expect.
 */
const lastBadge = (page: Page) => page.evaluate(() => window.phone.calls.findLast(({ plugin }) => plugin === 'Badge'));

/** At home after three days of learning, with two cards due. */
async function open(options: Options): Promise<Learner> {
  const learner = await Learner.open({ development: true, progress: { known: 12, due: 2, days: 3 }, ...options });
  await learner.seesAtHome(12, 'Practice');
  return learner;
}

/** In the settings, and back at home. */
async function setSwitch(learner: Learner, isOn: boolean): Promise<void> {
  await learner.page.evaluate("location.hash = 'config'");
  await learner.arrivesAt('config');
  await learner.page.getByRole('switch', { name: 'Notifications' }).setChecked(isOn);
  // Waiting for the count makes sure that the planning or cancelling is done before the settings
  // are left.
  await expect.poll(() => held(learner.page)).toHaveLength(isOn ? 8 : 0);
  await learner.page.goBack();
  await learner.arrivesAt('index');
}

async function review(learner: Learner): Promise<void> {
  await learner.tap('Practice');
  // One answer for each of the two due cards.
  await learner.study('Good', 'Good');
  await learner.sees('End');
}

describe.each(['android', 'ios'] as const)('on %s', (phone) => {
  test('reminders follow a session, a tap opens the app, and the switch ends them', async () => {
    const learner = await open({ phone, development: false });
    const { page } = learner;
    // The permission must not be asked for until the learner turns the switch on.
    expect(await callsOf(page, 'requestPermissions')).toEqual([]);
    await setSwitch(learner, true);
    // Three days are stored, so a review today would make the fourth.
    expect((await texts(page)).slice(0, 2)).toEqual([
      'Review your cards now to complete a 4 day(s) learning streak!',
      expect.stringContaining('You only have 2 flashcards'),
    ]);
    const before = (await callsOf(page, 'schedule')).length;

    await learner.tap('Practice');
    await learner.study('Good');
    await learner.sees('(1) Practice');
    // An answer in the middle of a session must not plan the reminders anew; the new texts are
    // expected only after the end.
    expect(await callsOf(page, 'schedule')).toHaveLength(before);
    if (phone === 'ios') await expect.poll(() => lastBadge(page)).toMatchObject({ method: 'set', options: { count: 1 } });
    await learner.study('Good');
    await learner.sees('End');
    // The session has raised the streak from 3 to 4, so the next text speaks of 5. The object
    // pattern checks the length and the first entry in the same poll.
    await expect.poll(() => texts(page)).toMatchObject({ length: 8, 0: 'Learn a few new flashcards today to make it 5 days in a row.' });
    const [invitation, tomorrow, ...later] = await held(page);
    // Rounding to whole hours absorbs the time that the test itself has taken since the session.
    expect(Math.round((invitation!.atMs - Date.now()) / HOUR_MS)).toBe(20);
    expect(tomorrow).toMatchObject({ title: '🇪🇸 Spanish', text: 'Learn new flashcards today to improve your Spanish skills!' });
    expect(later.at(-1)!.badge).toBe(phone === 'ios' ? 12 : undefined);
    // No card is due any more, so the badge that stood at 1 on iOS has to be cleared.
    expect((await lastBadge(page))?.method).toBe(phone === 'ios' ? 'clear' : undefined);

    // By the next day the app has been away long enough to start afresh.
    await page.evaluate(() => window.phone.emit('App', 'pause'));
    // This moves the date without firing timers, so the simulated phone doesn't deliver the
    // reminder by itself and the tap below stands for it.
    await page.clock.setSystemTime(tomorrow!.atMs);
    const warnings: string[] = [];
    page.on('console', (message) => message.type() === 'warning' && warnings.push(message.text()));
    // The wait begins before the events are sent, or a quick reload could be missed.
    const restarted = page.waitForEvent('load');
    // Both events go out in a single call, tap first, because the restart could break off a second
    // call.
    await page.evaluate((extra) => {
      window.phone.emit('LocalNotifications', 'localNotificationActionPerformed', { actionId: 'tap', notification: { extra } });
      window.phone.emit('App', 'resume');
    }, tomorrow);
    await restarted;
    await learner.seesAtHome(12, 'Learn');
    // The simulated phone forgets its pending notifications on a reload, so eight of them now mean
    // that the app has planned again.
    await expect.poll(() => texts(page)).toHaveLength(8);
    expect(warnings.filter((text) => text.includes('dropped'))).toEqual([]);

    await setSwitch(learner, false);
  }, 120_000);

  test('the message of the day is scheduled at a start, behind the reminders', async () => {
    const { page } = await open({ phone });
    await call(page, 'activate()');
    await page.evaluate(`import('/app/utils/variables/Variable.ts').then(({ Variable }) => Variable.setValue('wizard-shown', true))`);
    // The reload empties the pending list, so whatever is found next was planned by the start
    // itself.
    await page.reload();
    await expect.poll(() => texts(page), { timeout: 30_000 }).toContain('You have 2 flashcards waiting for you!');
    // Planning the reminders again must not push out the message of the day.
    await call(page, 'refresh()');
    expect(await texts(page)).toContain('You have 2 flashcards waiting for you!');
  });

  test.each([
    ['the permission is refused', '', 'simulated-installation'],
    ['the plugins are missing', '?without=LocalNotifications,PushNotifications,PushCampaigns,Badge', 'N/A'],
  ])('the app goes on when %s', async (_, path, id) => {
    const learner = await open({ phone, path });
    const { page } = learner;
    // This has to come before `activate()`, since the simulated phone reads `agrees` at the moment
    // it is asked.
    await page.evaluate('phone.learner.agrees = false');
    await call(page, 'activate()');
    await review(learner);
    await call(page, 'refresh()');
    // Activation counts in both cases although nothing can be shown; only the installation id
    // depends on the plugin being there.
    expect([await call(page, 'isActivated()'), await call(page, 'getBatchInstallationId()')]).toEqual([true, id]);
    await call(page, 'desactivate()');
    // The app must not even try: without the permission the simulated `schedule` would reject.
    expect(await callsOf(page, 'schedule')).toEqual([]);
  });
});

test('the frame asks through a window of its own, and a browser fetches nothing to schedule with', async () => {
  const fetched: string[] = [];
  const before = async (page: Page) => {
    page.on('request', (request) => fetched.push(request.url()));
    // Added to the context, the script runs in the pop-up window too, before the page's own
    // scripts. Keeping the permission in `localStorage` lets a grant in one window be seen by the
    // others of the same origin.
    await page.context().addInitScript(`
      window.isWeb = true;
      Object.defineProperty(Notification, 'permission', { get: () => localStorage.permission ?? 'default' });
      Notification.requestPermission = async () => (localStorage.permission = 'granted');`);
  };
  const { page } = await Learner.open({ development: true, path: '?translation=fr', before });
  await page.locator('.panel.active > *').first().waitFor();
  await page.evaluate(`import('/app/utils/base/ZORV.ts').then(({ ZORV }) => ZORV.course.when())`);
  const answerWith = async (operation: string, button: string) => {
    // The call is started but not awaited, because it can't settle before the window is answered.
    // Awaiting it first would block the test for good.
    const [answer, popUp] = [call(page, operation), await page.waitForEvent('popup')];
    expect(popUp.url()).toMatch(/\/builds\/es\/permissions\.html\?lang=fr$/);
    // The window is gone before a click could be confirmed.
    await popUp.getByRole('button', { name: button }).evaluate((one: HTMLElement) => void setTimeout(() => one.click()));
    return answer;
  };
  await answerWith('activate()', 'Refuser les notifications');
  // The refusal concerns the browser's permission; the app's own setting stays on.
  expect(await call(page, 'isEnabled()')).toBe(true);
  expect(await answerWith('requestPermissionFromTopWindow()', 'Autoriser les notifications')).toBe('granted');
  // The permission is granted by now, so no window is expected and a plain call will do.
  await call(page, 'activate()');
  await call(page, 'desactivate()');
  expect(fetched.filter((address) => address.includes('reminders/schedule'))).toEqual([]);
});
