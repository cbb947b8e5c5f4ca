import { createHmac } from 'node:crypto';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { Latch } from '../app/platform/Latch';
import { addAccount } from './addAccount';
import { answer } from './answer';
import { type Options, startServer } from './app';
import { goOffline } from './goOffline';
import { Learner } from './Learner';
import type { Server } from './site';
import { joinAccount, nextSync, reminders } from './steps';

const EMAIL = 'ana@school.example';
const PASSWORD = 'contraseña: 5ecre7';
const ACCOUNT = { email: EMAIL, password: PASSWORD };
const COMPANION_SECRET = 'known to the site and the server';

function openFrame(server: Server, options?: Options): Promise<Learner> {
  const hash = createHmac('sha256', COMPANION_SECRET).update(EMAIL).digest('hex');
  const before = async (page: Page) => {
    await page.addInitScript('window.isWeb = true');
    await options?.before?.(page);
  };
  return Learner.open({ ...options, address: server.address, path: `?user=${EMAIL}&email_hash=${hash}`, before });
}

async function seesProgress(learner: Learner, next: string): Promise<void> {
  await learner.seesAtHome(30, next);
  await expect.poll(() => learner.streak()).toBe(5);
}

/** Leaves one of two due cards for the frame. */
async function beginInBrowser({ address }: Server): Promise<void> {
  const variables = { isSyncPeriodicallyEnabled: 'true' };
  const browser = await Learner.open({ address, progress: { known: 30, due: 2, days: 4, variables } });
  await browser.tap('Practice');
  await browser.study('Good');
  await browser.sees('(1) Practice');
  await joinAccount(browser, ACCOUNT);
  const [atStart] = await Promise.all([nextSync(browser.page), browser.page.reload()]);
  const basic = (await atStart.request().headerValue('authorization'))!.slice('Basic '.length);
  expect([atStart.status(), atob(basic)]).toEqual([200, expect.stringContaining(`${EMAIL}:token:`)]);
  await browser.page.close();
}

async function joinOnPhone(server: Server, phone: Options['phone']): Promise<Learner> {
  const learner = await Learner.open({ address: server.address, phone });
  await learner.page.locator('#index .btn-main').waitFor();
  await joinAccount(learner, ACCOUNT);
  await seesProgress(learner, 'Practice');
  return learner;
}

/** To the phone's app, after long enough for a sync. */
async function comeBack({ page }: Learner): Promise<void> {
  await page.clock.setSystemTime(Date.now() + 61_000);
  await page.evaluate("phone.emit('App', 'resume')");
}

async function lookInFrame(server: Server): Promise<Learner> {
  const firstSync = new Latch();
  const before = (page: Page) => page.route('**/appsync', (route) => firstSync.when().then(() => route.continue()));
  const frame = await openFrame(server, { before });
  const mark = frame.page.locator('#defaultHeader .btn-sync');
  await mark.waitFor();
  firstSync.open();
  await seesProgress(frame, 'Practice');
  await mark.waitFor({ state: 'detached' });
  await frame.page.reload();
  await seesProgress(frame, 'Practice');
  expect(await frame.page.evaluate('indexedDB.databases()')).toEqual([]);
  expect(await frame.page.evaluate('JSON.stringify(localStorage)')).not.toContain(EMAIL);
  return frame;
}

async function reviewOffline(frame: Learner): Promise<void> {
  await frame.tap('Practice');
  await frame.question();
  await goOffline(frame.page);
  await frame.tap('Flip the card');
  // The recording is out of reach, and this browser has no voices. The notice holds the answers back whenever it comes.
  await answer(frame, 'has no Spanish voice');
  await frame.tap('Good');
  await frame.sees('End');
  await Promise.all([nextSync(frame.page), frame.page.context().setOffline(false)]);
}

test('progress goes from a browser to the frame, and what the frame learns offline reaches both phones', { timeout: 240_000 }, async () => {
  const server = await startServer({ COMPANION_SECRET });
  await addAccount(server.dataFolder, EMAIL, PASSWORD);
  await beginInBrowser(server);
  const phones = [await joinOnPhone(server, 'ios'), await joinOnPhone(server, 'android')];
  await reviewOffline(await lookInFrame(server));

  for (const phone of phones) {
    await comeBack(phone);
    await seesProgress(phone, 'Learn');
  }
});

const tryToClose = ({ page }: Learner) => page.close({ runBeforeUnload: true });

test('cards that the frame could not send hold the page until the account has them, and the time of who stays counts', async () => {
  const server = await startServer({ COMPANION_SECRET });
  const frame = await openFrame(server, { expectedErrors: /503/ });
  const { page } = frame;
  await page.waitForURL(/startwizard/);
  await frame.goTo('flashcards/advanced');
  const buffer = Buffer.from('un texto que ocupa su sitio en la tarjeta;a text that takes its room on the card\n'.repeat(200));
  await page.getByLabel('Import CSV file').setInputFiles({ name: 'cards.csv', mimeType: 'text/csv', buffer });
  await frame.tap('Import');
  await page.route('**/appsync', (route) => route.fulfill({ status: 503 }));
  await frame.screen.locator('.btn-save').click();
  await answer(frame, 'Your flashcards are saved');
  await frame.arrivesAt('index');
  const [question] = await Promise.all([page.waitForEvent('dialog'), tryToClose(frame)]);
  await question.dismiss();
  expect(question.type()).toBe('beforeunload');

  const arrival = nextSync(page, 'un texto');
  await page.unroute('**/appsync');
  expect((await arrival).status()).toBe(200);
  await page.clock.setFixedTime(Date.now() + 60_000);
  const next = await page.context().newPage();
  // Without a listener, each question is answered with "stay".
  await expect.poll(() => page.isClosed() || tryToClose(frame).then(() => page.isClosed())).toBe(true);
  await next.goto(`${server.address}data/content/es/string_en.json`);
  expect(await next.evaluate('Number(localStorage.TotalAppTime)')).toBeGreaterThan(60);
});

test('what is done in the frame after a log-out does not go into the account that was left', async () => {
  const server = await startServer({ COMPANION_SECRET });
  await addAccount(server.dataFolder, EMAIL, PASSWORD);
  const chooseLevel = async (frame: Learner, level: number) => {
    await frame.goTo('learn/changelevel');
    await frame.tap(new RegExp(`^Level ${level}`));
    await frame.arrivesAt('learningStack');
  };
  const frame = await openFrame(server);
  await frame.page.waitForURL(/startwizard/);
  await chooseLevel(frame, 3);
  await frame.page.reload();
  await frame.page.waitForURL(/startwizard/);
  await frame.goTo('settings');
  await frame.tap('Logout');
  await answer(frame, 'logged out', 'Close');
  await frame.arrivesAt('index');
  await chooseLevel(frame, 5);
  await frame.page.goto('about:blank');

  const next = await openFrame(server);
  await next.page.waitForURL(/startwizard/);
  await next.goTo('learn/changelevel');
  await expect.poll(() => next.page.locator('#changeLevel.active .level-row.selected').getAttribute('data-level')).toBe('3');
});

test('reminders that were switched on in a browser are planned on the phone from what the sync brings, until another phone switches them off', async () => {
  const server = await startServer();
  await addAccount(server.dataFolder, EMAIL, PASSWORD);
  const variables = { isLocalNotificationsActivated: 'true', isSyncPeriodicallyEnabled: 'true' };
  const browser = await Learner.open({ address: server.address, progress: { known: 30, due: 2, days: 5, variables } });
  await seesProgress(browser, 'Practice');
  await joinAccount(browser, ACCOUNT);
  const phone = await joinOnPhone(server, 'ios');
  await expect.poll(() => reminders(phone)).toContainEqual(expect.stringContaining('You only have 2 flashcards'));

  const other = await joinOnPhone(server, 'android');
  await other.goTo('config');
  await other.page.getByRole('switch', { name: 'Notifications' }).uncheck();
  await Promise.all([nextSync(other.page, 'isLocalNotificationsActivated'), comeBack(other)]);
  await comeBack(phone);
  await expect.poll(() => reminders(phone)).toEqual([]);
}, 240_000);
