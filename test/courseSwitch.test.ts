import { randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import type { Page, Route } from 'playwright';
import { describe, expect, test } from 'vitest';
import { addAccount } from './addAccount';
import { type Options, startServer } from './app';
import { Learner } from './Learner';
import { chooseCourse, endsSync, setOnline } from './steps';

const RECORD = /localized-fr\.json/;
const STRINGS = /content\/fr\/string_en\.json/;
const DOWNLOAD = /ios\/fr\/sw\/zorv_content_en_fr\.json/;
const FRENCH = 'data/content/fr/zorv_content_en_fr.json';
const UNAVAILABLE = /Impossible de changer de cours.*Service indisponible/s;

/** Knows five Spanish cards, and has the interface in French. */
async function openInSpanish(options: Options): Promise<Learner> {
  const learner = await Learner.open({ language: 'fr', progress: { known: 5 }, ...options });
  await seesSpanish(learner);
  return learner;
}

async function seesCourse(learner: Learner, title: string, known: number, next: string): Promise<void> {
  await learner.page.locator('#busy').waitFor({ state: 'hidden' });
  await learner.sees(title);
  await learner.seesAtHome(known, next);
}
const seesSpanish = (learner: Learner) => seesCourse(learner, 'Espagnol', 5, 'Apprendre');
const seesFrench = (learner: Learner, known = 0) => seesCourse(learner, 'French', known, 'Learn');

const dialog = ({ page }: Learner) => page.getByRole('dialog');
const answer = (learner: Learner, name: string | RegExp) => dialog(learner).getByRole('button', { name }).click();

async function followLink(learner: Learner, course: string): Promise<void> {
  await learner.page.evaluate((url) => {
    window.phone.emit('App', 'appUrlOpen', { url });
    for (const isActive of [false, true]) window.phone.emit('App', isActive ? 'resume' : 'pause');
  }, `app_deeplink://${course}`);
  await answer(learner, /Yes|Oui/);
}

/** As a text, since the test runner would take the import for its own. */
const inApp = ({ page }: Learner, module: string, code: string) =>
  page.evaluate(`import('/app/utils/${module}.ts').then(async ({ ${module.split('/').at(-1)} }) => { ${code} })`);
const tryAppSwitch = (learner: Learner, course: string) =>
  inApp(learner, 'courses/SwitchAppUtils', `await SwitchAppUtils.tryAppSwitch('${course}')`);

const stored = ({ page }: Learner, key: string) => page.evaluate((name) => localStorage.getItem(name), key);

function requestsOf({ page }: Learner, pattern: RegExp): string[] {
  const addresses: string[] = [];
  page.on('request', (request) => pattern.test(request.url()) && addresses.push(request.url()));
  return addresses;
}

/** The first grade comes with a question, unless the account has told that it is not the first. */
async function learnThreeInFrench(learner: Learner, { isFirstGrade = true } = {}): Promise<void> {
  const sounds = requestsOf(learner, /\.mp3/);
  await learner.tap('Learn');
  expect(Object.values(await learner.readStack())).toContain('merci');
  await learner.tap('Learn these cards (5)');
  await learner.sees('Learning steps');
  await learner.arrivesAt('learn');
  await learner.page.keyboard.press('ArrowUp');
  await learner.startStep('(5) Self-assessment');
  await learner.study('Good');
  if (isFirstGrade) await answer(learner, 'Yes');
  await learner.study('Good', 'Good');
  await learner.question();
  // An iPhone speaks a card until its recording has been downloaded.
  const asked = () =>
    learner.page.evaluate(() => JSON.stringify(window.phone?.calls.filter(({ method }) => /speak|readFile/.test(method))));
  expect(`${sounds} ${await asked()}`).toMatch(/fr_\d+\.mp3|"lang":"fr/);
  await learner.page.evaluate(() => history.replaceState(null, '', '#index'));
  await learner.page.reload();
  await seesFrench(learner, 3);
}

test.each([
  { phone: 'ios', go: chooseCourse, downloads: 1 },
  { phone: 'android', go: followLink, downloads: 0 },
  { phone: undefined, go: tryAppSwitch, downloads: 0 },
] as const)(
  'French begins empty, is back after a reload, and Spanish is as it was left (phone: $phone)',
  async ({ phone, go, downloads }) => {
    const learner = await openInSpanish({ phone, development: !phone });
    const downloaded = requestsOf(learner, DOWNLOAD);
    await go(learner, 'fr');
    await seesFrench(learner);
    await learnThreeInFrench(learner);
    expect(downloaded).toHaveLength(downloads);
    // It has no bonuses.
    await learner.goTo('progress');
    await learner.arrivesAt('progress');
    await expect.poll(() => learner.screen.getByRole('link', { name: 'Bonus' }).count()).toBe(0);
    await learner.goTo('index');
    await learner.arrivesAt('index');

    if (phone === 'ios') await setOnline(learner, false);
    await go(learner, 'es');
    await seesSpanish(learner);
    await learner.page.reload();
    await seesSpanish(learner);
  },
);

test("an Android phone keeps each course's place in the hands-free list, and the version of its sounds", async () => {
  const learner = await openInSpanish({ phone: 'android' });
  const { page } = learner;
  const question = () => page.locator('#road.active .card.question').textContent();
  const go = (route: string) => page.evaluate(`location.hash = '${route}'`);
  await go('road');
  const first = await question();
  await page.locator('#road.active:not(.animation-active) .btn-play').click();
  await expect.poll(question, { timeout: 30_000 }).not.toBe(first);
  await page.evaluate(() => localStorage.setItem('ZORV.soundsVersion', '11.2'));
  await followLink(learner, 'fr');
  await seesFrench(learner);
  const inSpanish = await stored(learner, 'road_playinglist');
  expect(JSON.parse(inSpanish!).currentIndex).toBeGreaterThan(0);

  await go('road');
  await question();
  expect([await page.locator('.btn--previous').isVisible(), await stored(learner, 'road_playinglist')]).toEqual([false, inSpanish]);

  // The server has no French sounds of the version that the Spanish ones have.
  const archives = requestsOf(learner, /\.zip$/);
  await go('settings');
  await learner.tap(/^Download all/);
  await expect.poll(() => archives[0]).toMatch(/11\.17-fr\.zip$/);
  await expect.poll(() => stored(learner, 'ZORV.soundsVersion_fr'), { timeout: 60_000 }).toBe('11.17');
  expect(await stored(learner, 'ZORV.soundsVersion')).toBe('11.2');
}, 180_000);

test('a review that a link interrupts counts for its own course', async () => {
  const learner = await Learner.open({ phone: 'android', path: '#learn/review', progress: { known: 5, due: 5 } });
  const reviewedToday = () =>
    learner.page.evaluate(async () => {
      const [database] = JSON.parse(sessionStorage['phone.connections']);
      const statement = "SELECT total(value) AS cards FROM stat WHERE name = 'nbCardReviewed' AND date >= ?";
      const today = new Date().setHours(0, 0, 0, 0);
      return JSON.stringify(await window.phone.plugins.CapacitorSQLite!.query!({ database, statement, values: [today] }));
    });
  await learner.study('Good', 'Good', 'Good');
  await learner.question();
  await followLink(learner, 'fr');
  await seesFrench(learner);
  expect(await reviewedToday()).toContain('"cards":0');
  await followLink(learner, 'es');
  await seesCourse(learner, 'Spanish', 5, 'Practice');
  expect(await reviewedToday()).toContain('"cards":3');
});

test('the list has the built courses only, and a link to another one changes nothing', async () => {
  const learner = await openInSpanish({ phone: 'ios' });
  await learner.page.locator('#defaultHeader .btn-change-app-flag').click();
  await dialog(learner).waitFor();
  expect(await learner.page.locator('option').evaluateAll((all) => all.map((one) => one.getAttribute('value')))).toEqual(['es', 'fr']);
  expect(await learner.page.locator('optgroup').count()).toBe(2);
  await answer(learner, 'Annuler');
  await followLink(learner, 'de');
  await expect.poll(() => dialog(learner).innerText()).toMatch(UNAVAILABLE);
  await answer(learner, 'Ok');
  await seesSpanish(learner);
});

const damaged = (route: Route) => route.fulfill({ body: '{"cards": [' });

/** Resolves when the request has come, and leaves it without an answer. */
const hold = (page: Page, request: RegExp) => new Promise((resolve) => void page.route(request, resolve));

/** The phone opens the next database only after `window.letOpen()`. */
async function holdDatabase(page: Page): Promise<void> {
  await page.evaluate(() => {
    const sqlite = window.phone.plugins.CapacitorSQLite!;
    const { open } = sqlite;
    sqlite.open = async (options) => {
      sqlite.open = open!;
      await new Promise((letOpen) => Object.assign(window, { letOpen }));
      return open!(options);
    };
  });
  await page.waitForFunction(() => 'letOpen' in window);
}

async function isWholeAndSwitches(learner: Learner): Promise<void> {
  await seesSpanish(learner);
  expect(await stored(learner, 'AppSwitchEnded')).toBe('true');
  expect(await stored(learner, 'ZORV.LNG.LANGUAGE_CURRENT_ORIGINAL')).toBe('es');
  await learner.page.unrouteAll();
  await setOnline(learner, true);
  await chooseCourse(learner, 'fr');
  await seesFrench(learner);
}

describe('on an iPhone', () => {
  const open = () =>
    openInSpanish({ phone: 'ios', expectedErrors: /Failed to load resource|Error while loading/, before: (page) => page.clock.install() });
  const refuse = (request: RegExp, status: number) => (learner: Learner) =>
    learner.page.route(request, (route) => route.fulfill({ status }));

  test.each<[string, (learner: Learner) => Promise<unknown>, RegExp]>([
    ['no connection', (learner) => setOnline(learner, false), /connexion internet/],
    ['no record', refuse(RECORD, 404), UNAVAILABLE],
    ['no strings', refuse(STRINGS, 404), UNAVAILABLE],
    ['status 500', refuse(DOWNLOAD, 500), UNAVAILABLE],
    ['a file that is damaged twice', ({ page }) => page.route(DOWNLOAD, damaged, { times: 2 }), UNAVAILABLE],
  ])('%s ends in one dialog and in Spanish', async (_, spoil, text) => {
    const learner = await open();
    await spoil(learner);
    await chooseCourse(learner, 'fr');
    await expect.poll(() => dialog(learner).innerText()).toMatch(text);
    await answer(learner, 'Ok');
    await isWholeAndSwitches(learner);
  });

  test.each([
    ['download', (page: Page) => hold(page, DOWNLOAD), 90_000],
    ['database', holdDatabase, 40_000],
  ])('so does the time limit of the %s, whatever comes after it', async (_, delay, limitMs) => {
    const learner = await open();
    const { page } = learner;
    await Promise.all([delay(page), chooseCourse(learner, 'fr')]);
    await page.clock.fastForward(limitMs);
    await expect.poll(() => dialog(learner).innerText()).toMatch(UNAVAILABLE);
    await page.evaluate('window.letOpen?.()');
    await answer(learner, 'Ok');
    await isWholeAndSwitches(learner);
    await learner.tap('Learn');
    expect(Object.values(await learner.readStack())).toContain('merci');
  });

  test('a database that has not opened in time holds up no later switch, and does it no harm when it opens after all', async () => {
    const learner = await open();
    await Promise.all([holdDatabase(learner.page), chooseCourse(learner, 'fr')]);
    await learner.page.clock.fastForward(40_000);
    await answer(learner, 'Ok');
    await isWholeAndSwitches(learner);
    await learner.page.evaluate('window.letOpen()');
    await learner.tap('Learn');
    expect(Object.values(await learner.readStack())).toContain('merci');
  });

  test.each([
    ['record', (page: Page) => hold(page, RECORD)],
    ['strings', (page: Page) => hold(page, STRINGS)],
    ['download', (page: Page) => hold(page, DOWNLOAD)],
    ['database', holdDatabase],
  ])('an app that is closed while it waits for the %s starts in Spanish', async (_, delay) => {
    const learner = await open();
    await Promise.all([delay(learner.page), chooseCourse(learner, 'fr')]);
    await learner.page.reload();
    await isWholeAndSwitches(learner);
  });

  test('a file that is damaged once is fetched again; closed after the database, the app starts in French', async () => {
    const learner = await open();
    const downloaded = requestsOf(learner, DOWNLOAD);
    await learner.page.route(DOWNLOAD, damaged, { times: 1 });
    await chooseCourse(learner, 'fr');
    await seesFrench(learner);
    await learner.page.evaluate(() => localStorage.removeItem('AppSwitchEnded'));
    await learner.page.reload();
    await seesFrench(learner);
    expect([downloaded.length, await stored(learner, 'AppSwitchEnded')]).toEqual([2, 'true']);
  });

  test("a return that fails leaves the build's course, and the next start tries again", async () => {
    const learner = await open();
    await chooseCourse(learner, 'fr');
    await seesFrench(learner);
    await learner.page.route(STRINGS, (route) => route.fulfill({ status: 404 }), { times: 1 });
    await learner.page.reload();
    await expect.poll(() => dialog(learner).innerText()).toMatch(UNAVAILABLE);
    await answer(learner, 'Ok');
    await seesSpanish(learner);
    await learner.page.reload();
    await seesFrench(learner);
  });
});

test('two calls switch once, and the end comes in its order', async () => {
  const learner = await openInSpanish({ development: true });
  await inApp(learner, 'database/DB', `window.heard = []; DB.on('dbSwitch', () => heard.push('dbSwitch'))`);
  const events = {
    'sync/DBSync': ['initialized'],
    'sound/SoundSynthesis': ['UpdateAppSettings'],
    'localization/Localization': ['APPChangeRefreshUI', 'STRSuccess'],
    'courses/SwitchAppUtils': ['APPChangeRefreshUI'],
    'base/ZORV': ['STRLoaded', 'dbIsReady'],
  };
  for (const [module, names] of Object.entries(events))
    for (const name of names) await inApp(learner, module, `${module.split('/')[1]}.on('${name}', () => heard.push('${name}'))`);
  await learner.tap('Apprendre');
  await learner.readStack();
  await inApp(learner, 'courses/SwitchAppUtils', `await Promise.all(['fr', 'fr'].map((course) => SwitchAppUtils.tryAppSwitch(course)))`);
  const refresh = 'APPChangeRefreshUI';
  const order = ['dbSwitch', 'initialized', 'UpdateAppSettings', refresh, 'STRSuccess', refresh, 'STRLoaded', 'dbIsReady', 'initialized'];
  expect(await learner.page.evaluate('heard')).toEqual(order);

  // The stack that was kept for the way back had Spanish cards.
  await seesFrench(learner);
  await learner.arrivesAt('index');
  await learner.page.goBack();
  await expect.poll(async () => Object.values(await learner.readStack())).toContain('merci');
});

test('an update that was offered before the switch is loaded into neither course', async () => {
  const before = async (page: Page) => {
    await page.addInitScript(() => localStorage.setItem('ZORV.firstLaunch', 'false'));
    await page.route(/timestamp\.txt/, (route) => route.fulfill({ body: '9999999999999' }));
    await page.route(/web\/fr\/zorv_content/, (route) => route.fulfill({ path: FRENCH }));
  };
  const learner = await openInSpanish({ development: true, before });
  await dialog(learner).getByText('Il y a du nouveau').waitFor();
  await tryAppSwitch(learner, 'fr');
  await answer(learner, 'Oui');
  await expect.poll(() => dialog(learner).innerText()).toMatch(/the course that you have left/);
  await answer(learner, 'Ok');
  await seesFrench(learner);
  expect(await stored(learner, 'export_date_fr')).toBe(JSON.parse(await readFile(FRENCH, 'utf8')).export_date);
});

test('a second tab asks before it takes the last course', async () => {
  const learner = await openInSpanish({ development: true });
  await tryAppSwitch(learner, 'fr');
  const second = new Learner(await learner.page.context().newPage());
  await second.page.goto(learner.page.url());
  await answer(second, 'Continuer ici');
  await seesFrench(second);
});

test("the companion site's frame starts in its own course, whatever the browser learned last", async () => {
  const before = (page: Page) =>
    page.addInitScript("window.isWeb = true; localStorage.setItem('ZORV.LNG.LANGUAGE_CURRENT_ORIGINAL', 'fr')");
  await seesCourse(await Learner.open({ before }), 'Spanish', 0, 'Learn');
});

describe('with an account', () => {
  const EMAIL = 'ana<b>@school.example';

  /** From the sources, since no screen signs in. Answers the courses of the syncs, and what the server counted after each. */
  async function openSignedIn() {
    const server = await startServer();
    await addAccount(server.dataFolder, EMAIL, 'sesame');
    const syncs: string[] = [];
    const toServer = async (route: Route) => {
      const response = await route.fetch({ url: new URL(new URL(route.request().url()).pathname, server.address).href });
      if (endsSync(route.request())) syncs.push(`${route.request().postDataJSON().course} ${(await response.json()).nbCardKnown}`);
      await route.fulfill({ response });
    };
    const before = (page: Page) => page.route(/content\/(appsync|getUserAppsInfo)/, toServer);
    const learner = await openInSpanish({ phone: 'ios', development: true, before, expectedErrors: /(HTTP|status of) 500/ });
    await inApp(learner, 'placeholders/DynSTR', `await DynSTR.set_UserEmail('${EMAIL}'); await DynSTR.set_UserPassword('sesame')`);
    return { learner, syncs, server };
  }

  async function goToQuestion(learner: Learner): Promise<void> {
    await chooseCourse(learner, 'fr');
    await dialog(learner).getByRole('checkbox').check();
    await answer(learner, 'Ok');
    await dialog(learner).getByText(EMAIL).waitFor();
  }

  test("each course's cards reach the server under its own name, and none before the answer", async () => {
    const { learner, syncs, server } = await openSignedIn();
    await learner.page.evaluate(() => localStorage.setItem('userApps', "{'apps':[{"));
    await goToQuestion(learner);
    expect(await stored(learner, 'userApps')).toBe("{'apps':[{'name':'zorv_es','lng':'es'},{'name':'zorv_fr','lng':'fr'}]}");
    expect(await inApp(learner, 'courses/SwitchAppUtils', 'return SwitchAppUtils.hasExistingAppsInfo()')).toBe(true);
    await inApp(learner, 'sync/DBSync', 'await DBSync.syncNow()');
    expect(new Set(syncs)).toEqual(new Set(['es 5']));
    await answer(learner, 'Yes');
    await expect.poll(() => syncs).toContain('fr 0');
    await learnThreeInFrench(learner, { isFirstGrade: false });

    // Neither the warning nor the question comes again.
    await inApp(learner, 'sync/DBSync', 'await DBSync.whenFree()');
    await tryAppSwitch(learner, 'es');
    await seesSpanish(learner);
    // Learning syncs too, after any of the cards.
    expect(syncs.join()).toMatch(/^(es 5,)+(fr [0-3],)+fr 3(,es 5)+$/);

    const ask = (account: string, password = 'sesame') =>
      fetch(`${server.address}content/getUserAppsInfo?`, {
        method: 'POST',
        headers: { Authorization: `Basic ${btoa(`${EMAIL}:${password}`)}` },
        body: new URLSearchParams({ account }),
      });
    expect(await (await ask(EMAIL)).json()).toEqual({ apps: ['es', 'fr'].map((lng) => ({ name: `zorv_${lng}`, lng })) });
    expect([(await ask('eva@school.example')).status, (await ask(EMAIL, 'barley')).status]).toEqual([401, 401]);
  });

  test('a sync that fails holds up no switch, and "No" signs the device out of all courses', async () => {
    const { learner, syncs } = await openSignedIn();
    await learner.page.route(/appsync/, (route) => route.fulfill({ status: 500 }));
    await goToQuestion(learner);
    await learner.page.unroute(/appsync/);
    await answer(learner, 'No');
    await learner.page.waitForURL(/#accountSetup\/link\/syncAfterwards$/);
    await tryAppSwitch(learner, 'es');
    await learner.page.reload();
    await seesSpanish(learner);
    const account = await inApp(learner, 'placeholders/DynSTR', 'return [DynSTR.get_UserEmail(), await DynSTR.get_UserPassword()]');
    expect([account, syncs]).toEqual([['', ''], []]);
  });
});

test('who is new to Spanish on an iPhone is invited to the level test, and is back at home after it', async () => {
  const before = (page: Page) =>
    page.addInitScript(() => {
      localStorage['ZORV.LNG.LANGUAGE_CURRENT_ORIGINAL'] ??= 'fr';
      localStorage.noaskswitchwarning = true;
    });
  const learner = await Learner.open({ phone: 'ios', before, account: { email: `${randomUUID()}@school.example`, password: 'sesame' } });
  const { page } = learner;
  await seesFrench(learner);
  await chooseCourse(learner, 'es');
  await answer(learner, 'Yes');
  await learner.tap('Take the level test');
  await learner.tap('A little: find my level');
  for (let card = 0; card < 6; card++)
    for (const [side, key] of Object.entries({ front: 'Enter', back: '0' })) {
      await page.locator(`.panel.active:not(.animation-active) .flashcard-actions > .${side}:not([inert])`).waitFor();
      await page.keyboard.press(key);
    }
  await page.getByText('Beginner A1').waitFor();
  await learner.tap('Next');
  await learner.arrivesAt('index');
});
