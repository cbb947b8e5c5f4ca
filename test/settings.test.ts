import { randomUUID } from 'node:crypto';
import type { Page, Route } from 'playwright';
import { describe, expect, inject, test } from 'vitest';
import { addAccount } from './addAccount';
import { answer } from './answer';
import type { Options } from './app';
import { goOffline } from './goOffline';
import { Learner } from './Learner';
import { endsSync } from './steps';
import { submitAccount } from './submitAccount';

const PASSWORD = 'contraseña: 5ecre7';
const SYNCED = 'successfully synchronized';
const FAILED = "That didn't work";

async function newAccount(): Promise<{ email: string; password: string }> {
  const email = `ana-${randomUUID().slice(0, 8)}@school.example`;
  await addAccount(inject('dataFolder'), email, PASSWORD);
  return { email, password: PASSWORD };
}

async function open(panel: 'config' | 'settings', options?: Options): Promise<Learner> {
  const learner = await Learner.open({ path: `#${panel}`, ...options });
  await learner.page.locator('.settings').waitFor();
  await learner.arrivesAt(panel);
  return learner;
}

async function goTo(learner: Learner, route: string, panel = route): Promise<void> {
  await learner.page.evaluate(`location.hash = '${route}'`);
  await learner.arrivesAt(panel);
}

const switchOf = ({ page }: Learner, name: string) => page.getByRole('switch', { name });
const sliderOf = ({ page }: Learner, name: string) => page.getByRole('slider', { name });
const isNight = ({ page }: Learner) => page.locator('#dark-mode-css').evaluate((sheet: HTMLLinkElement) => !sheet.disabled);
const stored = ({ page }: Learner, name: string) => page.evaluate((key) => localStorage.getItem(key), name);
const calls = ({ page }: Learner, name: string) =>
  page.evaluate((method) => window.phone.calls.filter((call) => call.method === method), name);

/** Each control of the settings, by its class. */
const controls = ({ page }: Learner) =>
  page
    .locator('#config :is(input, select)')
    .evaluateAll((all: HTMLInputElement[]) =>
      Object.fromEntries(all.map((one) => [[...one.classList].at(-1), one.type === 'checkbox' ? one.checked : one.value])),
    );

async function logInToSync(learner: Learner, email: string): Promise<void> {
  await learner.tap('Synchronize');
  await submitAccount(learner, email, PASSWORD);
  await learner.page.locator('#config.active').getByText(email).waitFor();
}

async function synchronize(learner: Learner): Promise<void> {
  await learner.tap('Synchronize');
  await answer(learner, SYNCED);
}

/** The syncs of the page from now on, as "address course". */
function watchSyncs({ page }: Learner): string[] {
  const syncs: string[] = [];
  page.on('request', (request) => {
    if (!endsSync(request)) return;
    const { info, course } = request.postDataJSON();
    syncs.push(`${info.userEmail} ${course}`);
  });
  return syncs;
}

/** Notes the rate of each recording that the page plays. */
const listen = (page: Page) =>
  page.addInitScript(`window.rates = [];
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      if (this.src.includes('/es_')) rates.push(this.playbackRate);
      return play.call(this);
    }`);

describe('the settings', () => {
  test('act at once and outlast a reload', async () => {
    const learner = await open('config', { progress: { known: 3, due: 3 }, before: listen });
    const { page } = learner;
    expect(await controls(learner)).toEqual({
      'translation-available': 'en',
      'sync-periodically-switch': false,
      review_cards_select: '50',
      'front-example-switch': true,
      'images-switch': true,
      reverse_language_range: '-1',
      'soundeffects-switch': true,
      'adjust-speech-rate-range': '10',
      'adjust-playback-rate-range': '10',
      'dark-mode-switch': false,
    });
    const before = await controls(learner);
    for (const one of await page.getByRole('switch').all()) await one.press('Space');
    await page.getByLabel('Maximum cards').selectOption('2');
    await sliderOf(learner, 'language direction').press('ArrowRight');
    await sliderOf(learner, 'Speech').fill('3');
    await sliderOf(learner, 'Recordings').fill('7');
    for (let taps = 0; taps < 2; taps++) await learner.tap('Smaller');
    await learner.tap('Bigger');
    const after = await controls(learner);
    expect(Object.keys(after).filter((name) => after[name] === before[name])).toEqual(['translation-available']);
    expect([await isNight(learner), await page.locator('html').getAttribute('data-fontsize')]).toEqual([true, '16']);

    await goTo(learner, 'index');
    await learner.tap('Practice');
    const asked = await learner.study('Good', 'Good');
    expect(['hola', 'gracias', 'adiós']).toEqual(expect.arrayContaining(asked));
    await learner.sees('End');
    expect(new Set(await page.evaluate<number[]>('rates'))).toEqual(new Set([0.7]));

    await goTo(learner, 'config');
    await page.reload();
    await expect.poll(() => controls(learner)).toEqual(after);
    expect([await isNight(learner), await page.locator('#config output').innerText()]).toEqual([true, '16']);
  });

  test.each([true, false])('decide what a card shows and how fast it is spoken (on: %s)', async (isOn) => {
    const learner = await open('config', { phone: 'android', progress: { known: 1, due: 1 } });
    const { page } = learner;
    for (const name of ['Images', 'Example on the front']) await switchOf(learner, name).setChecked(isOn);
    await sliderOf(learner, 'Speech').fill(isOn ? '10' : '3');
    await goTo(learner, 'index');
    await learner.tap('Practice');
    await learner.question();
    for (const part of ['.cardImage', '.details']) await expect.poll(() => page.locator(`.is-current .front ${part}`).count()).toBe(+isOn);
    await learner.tap('Flip the card');
    await page.locator('.is-current .back .btn-example').click();
    await expect.poll(async () => (await calls(learner, 'speak')).at(-1)?.options).toMatchObject({ rate: isOn ? 1 : 0.3 });
  });

  test('show the theme of the system until the learner has chosen', async () => {
    const learner = await open('config', { dark: true });
    const darkMode = switchOf(learner, 'Dark mode');
    expect(await darkMode.isChecked()).toBe(true);
    await learner.page.emulateMedia({ colorScheme: 'light' });
    await expect.poll(() => darkMode.isChecked()).toBe(false);
    await learner.page.emulateMedia({ colorScheme: 'dark' });
    await expect.poll(() => darkMode.isChecked()).toBe(true);
    await darkMode.uncheck();
    expect(await isNight(learner)).toBe(false);
  });

  test('lead home in another language, and keep the old one when that cannot be loaded', async () => {
    const learner = await open('config', { expectedErrors: /loading translation/ });
    const list = learner.page.getByLabel('preferred language');
    await learner.page.route('**/string_fr*', (route) => route.fulfill({ body: '{"cut off' }), { times: 1 });
    await list.selectOption('fr');
    await answer(learner, "couldn't load this language");
    await expect.poll(() => list.inputValue()).toBe('en');
    await list.selectOption('fr');
    await learner.seesAtHome(0, 'Apprendre');
  });

  test('on an iPhone offer its voices, and its push identifier after ten taps', async () => {
    const learner = await open('config', { phone: 'ios' });
    const { page } = learner;
    const logged: string[] = [];
    page.on('console', (message) => logged.push(message.text()));
    await page.getByLabel("Voice for the language you're learning").selectOption('voice.es-MX');
    await switchOf(learner, 'Notifications').check();
    for (let taps = 0; taps < 10; taps++) await page.locator('#notifications_header').click();
    await answer(learner, /Batch Push Token\s*simulated-installation/);
    expect(logged.join()).not.toContain('simulated-installation');
    await page.reload();
    await expect
      .poll(() => controls(learner))
      .toMatchObject({ change_original_voice_select: 'voice.es-MX', 'localnotification-switch': true });
  });

  test('load the latest content, and a failure leaves the one before', async () => {
    const learner = await open('config', { progress: { known: 5 }, expectedErrors: /status of 503/ });
    const edited = async (route: Route) =>
      route.fulfill({ body: (await (await route.fetch()).text()).replaceAll('"goodbye"', '"farewell"') });
    await learner.page.route('**/export/**', edited);
    await learner.tap('Update Content');
    await answer(learner, 'Successfully updated content');
    await learner.page.route('**/export/**', (route) => route.fulfill({ status: 503 }));
    await learner.tap('Update Content');
    await answer(learner, 'Unable to get content');
    await goTo(learner, 'search');
    await learner.page.getByRole('searchbox').fill('farewell');
    await learner.page.locator('#search').getByText('adiós').first().waitFor();
    await goTo(learner, 'index');
    await learner.seesAtHome(5, 'Learn');
  });
});

test('the address for an update offers newer content to a learner with an account', async () => {
  const before = (page: Page) => page.route('**/timestamp.txt*', (route) => route.fulfill({ body: '99999999999999' }));
  const learner = await open('config', { account: await newAccount(), before });
  await goTo(learner, 'config/update', 'config');
  await answer(learner, 'New content is available', 'Yes');
  await answer(learner, 'Successfully updated content!');
});

describe('Synchronize', () => {
  test.each([undefined, 'ios'] as const)('leads through the login to one sync, which brings the settings (phone: %s)', async (phone) => {
    const account = await newAccount();
    const first = await open('config', { account, progress: { known: 5 } });
    await sliderOf(first, 'language direction').fill('8');
    await switchOf(first, 'Images').uncheck();
    await switchOf(first, 'Sound effects').uncheck();
    await synchronize(first);

    const second = await open('config', { phone });
    const syncs = watchSyncs(second);
    expect(await second.page.locator('.lastSyncMessage, .change-email').count()).toBe(0);
    await logInToSync(second, account.email);
    // An iPhone's login syncs by itself, and tells only of a failure.
    if (!phone) await answer(second, SYNCED);
    await second.arrivesAt('config');
    await second.page.getByText('Last synchronization: now').waitFor();
    expect(await controls(second)).toMatchObject({ reverse_language_range: '8', 'images-switch': false, 'soundeffects-switch': false });
    await goTo(second, 'index');
    await second.seesAtHome(5, 'Learn');
    expect(syncs).toEqual([`${account.email} es`]);
  });

  test('tells of a failure, of a missing connection, and of a refused password until the log-out', async () => {
    const expectedErrors = /status of (401|500)|Sync: /;
    const learner = await open('config', { account: await newAccount(), expectedErrors });
    const { page } = learner;
    await page.route('**/appsync', (route) => route.fulfill({ status: 500 }), { times: 1 });
    await learner.tap('Synchronize');
    await answer(learner, 'Synchronization failed');
    expect(await page.locator('.sync-error').innerText()).toMatch(/Synchronization failed.*\n.*500/);
    expect(await page.evaluate(() => document.activeElement?.textContent?.trim())).toBe('Synchronize');
    await synchronize(learner);
    expect(await page.locator('.sync-error').isVisible()).toBe(false);

    await page.route('**/appsync', (route) => route.fulfill({ status: 401 }));
    await learner.tap('Synchronize');
    await answer(learner, 'Wrong password');
    await page.locator('#bottomNotification').getByRole('button', { name: 'Log in again' }).waitFor();

    await goOffline(page);
    for (const button of ['Log in again', 'Change account']) {
      await learner.tap(button);
      await answer(learner, 'requires an internet connection');
    }

    await goTo(learner, 'settings');
    await learner.tap('Logout');
    await answer(learner, 'logged out', 'Close');
    expect(await page.locator('#bottomNotification.visible').count()).toBe(0);
  });
});

describe('a change of account', () => {
  test.each([undefined, 'ios'] as const)('merges the progress into the new address, with one sync (phone: %s)', async (phone) => {
    const [old, next] = [await newAccount(), await newAccount()];
    const other = await open('config', { account: next, progress: { known: 2 } });
    await synchronize(other);
    const learner = await open('config', { phone, account: old, progress: { known: 5 } });
    await synchronize(learner);
    const syncs = watchSyncs(learner);
    await learner.tap('Change account');
    await answer(learner, 'merged');
    await submitAccount(learner, next.email, PASSWORD);
    if (!phone) await answer(learner, SYNCED);
    await learner.page.locator('#config.active').getByText(next.email).waitFor();
    await learner.page.getByText('Last synchronization: now').waitFor();
    expect([syncs, await stored(learner, 'CHANGE_EMAIL_PROCEDURE')]).toEqual([[`${next.email} es`], null]);
    await synchronize(other);
    await goTo(other, 'index');
    await other.seesAtHome(5, 'Learn');
  });

  test('that was given up does not act on a later login', async () => {
    const account = await newAccount();
    const learner = await open('config', { account });
    const syncs = watchSyncs(learner);
    await learner.tap('Change account');
    await answer(learner, 'merged');
    await learner.arrivesAt('accountSetup');
    await goTo(learner, 'progress');
    await goTo(learner, 'accountSetup/link', 'accountSetup');
    await submitAccount(learner, account.email, PASSWORD);
    await answer(learner, SYNCED);
    await learner.arrivesAt('index');
    expect(syncs).toHaveLength(1);
    expect(JSON.parse((await stored(learner, 'CHANGE_EMAIL_PROCEDURE'))!)).toMatchObject({ old_email: account.email, new_email: 'NA' });
  });
});

describe('the support screen', () => {
  async function switchTo(learner: Learner, course: string, title: string): Promise<void> {
    await goTo(learner, 'index');
    await learner.page.locator('#defaultHeader .btn-change-app-flag').click();
    await learner.page.getByRole('dialog').getByRole('combobox').selectOption(course);
    await answer(learner, 'What would you like to learn?');
    if (await stored(learner, 'userEmail')) await answer(learner, 'Before we switch');
    await learner.sees(title);
  }

  test('logs out of both courses, which then sync to the next account', { timeout: 120_000 }, async () => {
    const [ana, ben] = [await newAccount(), await newAccount()];
    const learner = await open('config', { phone: 'ios', progress: { known: 5 } });
    const { page } = learner;
    await goTo(learner, 'selectUserName', 'set-username');
    await page.getByPlaceholder('your name').fill('Ana');
    await learner.tap('Next');
    await learner.arrivesAt('leaderboards-list');
    await goTo(learner, 'config');
    await logInToSync(learner, ana.email);
    await switchTo(learner, 'fr', 'French');
    await answer(learner, 'use this account here too', 'Yes');
    await goTo(learner, 'page/812662', 'page');
    await learner.tap('support screen');
    await learner.tap('Logout');
    await answer(learner, 'logged out', 'Close');
    await learner.arrivesAt('index');

    const syncs = watchSyncs(learner);
    await page.reload();
    await learner.sees('French');
    await switchTo(learner, 'es', 'Spanish');
    await learner.seesAtHome(5, 'Learn');
    await goTo(learner, 'config');
    expect(await page.locator('.sync-account').count()).toBe(0);
    const [sync] = await Promise.all([page.waitForRequest(endsSync), logInToSync(learner, ben.email)]);
    expect(sync.postData()).not.toContain('Ana');
    await switchTo(learner, 'fr', 'French');
    await expect.poll(() => [...new Set(syncs)]).toEqual([`${ben.email} es`, `${ben.email} fr`]);
  });

  test('says of each repair whether it has succeeded', async () => {
    const expectedErrors = /status of 503|user apps info|zorv_content/;
    const learner = await open('config', { phone: 'android', progress: { known: 5, due: 2 }, expectedErrors });
    await switchOf(learner, 'Notifications').check();
    await goTo(learner, 'settings');
    expect(await learner.page.locator('.btn-backupall').isDisabled()).toBe(true);
    await goTo(learner, 'config');
    await logInToSync(learner, (await newAccount()).email);
    await answer(learner, SYNCED);
    await goTo(learner, 'settings');

    for (const [button, result, needs] of [
      ['Reload language database', 'All done', /zorv_content/],
      ['Restore info from existing apps', 'All done', /getUserAppsInfo/],
      ['Check for updates', 'All done', /timestamp/],
      ['Backup all progress', SYNCED],
      ['Clear image cache', 'All done'],
      ['Schedule test notifs', 'Test notifications scheduled'],
      ['Show', /\d\d:\d\d.*: \w/],
    ] as const) {
      await learner.tap(button);
      await answer(learner, result);
      if (!needs) continue;
      await learner.page.route(needs, (route) => route.fulfill({ status: 503 }));
      await learner.tap(button);
      await answer(learner, FAILED);
    }

    await learner.page.getByLabel('cheat').selectOption('7');
    await learner.tap('Logout');
    await answer(learner, 'logged out', 'Close');
    await learner.seesAtHome(5, 'Practice');
    expect(JSON.stringify(await calls(learner, 'internalRemoveItem'))).toMatch(/userPassword.*token/);
    await goTo(learner, 'settings');
    expect(await learner.page.getByLabel('cheat').inputValue()).toBe('7');
  });
});
