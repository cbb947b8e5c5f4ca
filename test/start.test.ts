/*
 * Breaks, delays or oddly serves one part of the app's start, and checks what the learner sees and
 * how the app recovers. A fault is a function on the page, handed to `openApp` as `before`,
 * because routes and init scripts act only on what is loaded after them. Tests of recovery then
 * take the fault away, by dropping routes, setting a flag or opening a latch, and wait for the
 * navigation bar as the sign that the start went through.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page, Route } from 'playwright';
import { expect, inject, test } from 'vitest';
import { Latch } from '../app/platform/Latch';
import { type Options, openApp } from './app';

const ENGINE = /\.wasm$/;
const CONTENT = '**/zorv_content_*';

const withhold = (files: string | RegExp) => (page: Page) => page.route(files, (route) => route.fulfill({ status: 404 }));

/** The simulated phone answers a method of its database with `answer`, from the first moment on. */
const breakPhone = (method: string, answer: string) => (page: Page) =>
  page.addInitScript(`let phone;
    if (!sessionStorage.mended) Object.defineProperty(window, 'phone', {
      get: () => phone,
      set: (given) => (phone = given).plugins.CapacitorSQLite.${method} = () => ${answer},
    })`);

/** A course that the database cannot take: an id has to be a number. */
const spoilContent = (page: Page) =>
  page.route(CONTENT, async (route) => {
    // Starts from the real file, so that download and parsing succeed and the one wrong id fails
    // only when it is stored.
    const json = await (await route.fetch()).json();
    json.cards[0].id = 'no number';
    await route.fulfill({ json });
  });

/**
 * Source text and not a promise, since `breakPhone` pastes it into a script that runs in the page.
 */
const failure = 'Promise.reject(new Error("disk I/O error"))';
const download = 'A part of the app could not be loaded';
const database = 'I can’t open your flashcards';

// A missing content file is expected to give the database's message, not the one about a download.
// The French row shows that the advice follows the app's language.
test.each<[string, Options, string]>([
  ['no string table', { before: withhold('**/string_*') }, download],
  ['no string table on a phone', { phone: 'ios', before: withhold('**/string_*') }, download],
  ['no engine file', { language: 'fr', before: withhold(ENGINE) }, 'Une partie de l’appli n’a pas pu être chargée'],
  ['no content file', { path: '#learn/stack', before: withhold(CONTENT) }, database],
  ['a failed statement', { before: spoilContent }, database],
  ['no database on a phone', { phone: 'android', before: breakPhone('open', failure) }, database],
  ['a failed statement on a phone', { phone: 'ios', before: breakPhone('executeSet', failure) }, database],
])('with %s the learner reads what is wrong, and can try again', async (_, options, advice) => {
  const page = await openApp({ ...options, expectedErrors: /./ });
  await page.locator('#startFailure').getByText(advice).waitFor();
  expect(await page.locator('#mainView').isVisible()).toBe(false);
  // A native splash screen left standing would cover the message, so a failed start has to hide it
  // too.
  if (options.phone) expect(await page.evaluate('phone.calls')).toContainEqual({ plugin: 'SplashScreen', method: 'hide' });

  await page.unrouteAll();
  // Init scripts run again on each load and cannot be dropped like routes. `sessionStorage`
  // outlives a reload in the same tab, so the flag makes the script leave `phone` alone. Both
  // repairs come before the click, which starts the next attempt.
  await page.evaluate('sessionStorage.mended = true');
  await page.locator('#startFailure button').click();
  await page.locator('#navbar_learn').waitFor();
});

test('a start that has failed while the page was put aside begins anew when the browser shows it again', async () => {
  const page = await openApp({ before: (page) => page.route(CONTENT, (route) => route.abort()), expectedErrors: /./ });
  // Sends the event that a browser fires when it restores a page from its back/forward cache.
  // `dispatchEvent` runs the listeners before it returns, so the answer tells whether the message
  // was hidden at once.
  const showAgain = () =>
    page.evaluate(() => {
      dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
      return document.getElementById('startFailure')!.hidden;
    });
  await page.getByText(database).waitFor();
  await page.unrouteAll();

  await page.context().setOffline(true);
  // Listens before the event is sent, or the `HEAD` request could fail unnoticed. While offline,
  // the message goes away, the probe fails and the message comes back.
  const probe = page.waitForEvent('requestfailed', (request) => request.method() === 'HEAD');
  expect(await showAgain()).toBe(true);
  await probe;
  await page.getByText(database).waitFor();

  await page.context().setOffline(false);
  await showAgain();
  await page.locator('#navbar_learn').waitFor();

  const loads: string[] = [];
  page.on('request', (request) => request.isNavigationRequest() && loads.push(request.url()));
  await showAgain();
  // A round trip of the test's own gives a reload time to show up in `loads`; a look straight
  // after the event could come too early.
  await page.evaluate(() => fetch(location.pathname, { method: 'HEAD', cache: 'no-store' }).then(() => {}));
  expect(loads).toEqual([]);
});

test('the build starts on a web server that does not say which files are packed', async () => {
  const serve = async (route: Route) => {
    const file = join(inject('site'), 'dist', new URL(route.request().url()).pathname);
    // Sends the packed bytes without a `Content-Encoding` header, so the browser does not unpack
    // them and the app has to.
    await route.fulfill({ body: await readFile(file), contentType: 'application/gzip' });
  };
  const page = await openApp({ path: '#learn/stack', before: (page) => page.route(CONTENT, serve) });
  await page.locator('#learningStack .row').first().waitFor();
});

/** Opens the app with the course's file still on its way. Answers the page and the function that lets the file arrive. */
async function openSlowly(options: Options): Promise<[Page, () => void]> {
  const arrival = new Latch();
  const before = async (page: Page) => {
    await options.before?.(page);
    await page.route(CONTENT, (route) => arrival.when().then(() => route.continue()));
  };
  return [await openApp({ ...options, before }), () => arrival.open()];
}

test('a start that hangs says so after half a minute, and goes on when it can', async () => {
  const [page, deliver] = await openSlowly({ before: (page) => page.clock.install(), expectedErrors: /no answer in time/ });
  await page.locator('#index.active').waitFor();
  await page.clock.fastForward(30_000);
  await page.getByText('This takes longer than it should').waitFor();
  deliver();
  await page.locator('#navbar_learn').waitFor();
  expect(await page.locator('#startFailure').isVisible()).toBe(false);
});

// The last column is the number of dialogs expected: a promise that never settles brings up one,
// while a rejection counts as an answer and brings up none.
test.each([
  ['never answers says so', 'new Promise(() => {})', 1],
  ['refuses has answered', 'Promise.reject(new Error("no"))', 0],
])('an iPhone whose shell %s', async (_, answer, dialogs) => {
  const page = await openApp({ phone: 'ios', before: (page) => page.clock.install() });
  await page.locator('#navbar_learn').waitFor();
  await page.evaluate(`void (phone.plugins.Filesystem.stat = () => ${answer})`);
  await page.clock.runFor(8000);
  expect(await page.getByText('Please kill the app or restart your device.').count()).toBe(dialogs);
});

/**
 * Imports a module by its source path, which needs a server that hands out the sources, hence
 * `development: true` in the tests that use it.
 */
const noteRoutes = `import('/app/routers/Router.ts').then(({ Router }) => { window.routes = []; Router.on('route', ({ name }) => routes.push(name)) })`;

test('routes wait for the database on their panel, then run once and in order, also when the chain comes again', async () => {
  const [page, deliver] = await openSlowly({ development: true, path: '#progress' });
  await page.locator('#progress.active').getByText('loading').waitFor();
  await page.evaluate(noteRoutes);
  // A route that is left before its screens have come does not run at all.
  await page.evaluate("import('/app/routers/families.ts').then(({ families }) => families.load('progress'))");
  await page.evaluate('location.hash = "search"');
  deliver();
  // The panel is on show before its route has run.
  await expect.poll(() => page.evaluate('routes'), { timeout: 30_000 }).toEqual(['progress', 'search']);

  // Subscribes before the language is loaded, so that no event is missed. The returned array
  // awaits `syncStart` first and spreads `events` after it, so names noted until then are
  // included.
  const again = await page.evaluate(`(async () => {
    const { ZORV } = await import('/app/utils/base/ZORV.ts');
    const { Localization } = await import('/app/utils/localization/Localization.ts');
    const { DBSync } = await import('/app/utils/sync/DBSync.ts');
    const events = [];
    for (const name of ['STRLoaded', 'dbIsReady']) ZORV.on(name, () => events.push(name));
    const syncStart = new Promise((resolve) => DBSync.once('initialized', resolve));
    await Localization.loadTranslation('fr', true);
    return [await syncStart, ...events];
  })()`);
  expect(again).toEqual([true, 'STRLoaded', 'dbIsReady']);
  await page.locator('#navbar_index').getByText('Accueil').waitFor();
  expect(await page.evaluate('routes')).toEqual(['progress', 'search']);
});

test('a route that the learner has left while it waited does not run', async () => {
  const [page, deliver] = await openSlowly({ development: true });
  await page.locator('#index.active').waitFor();
  await page.evaluate(noteRoutes);
  await page.evaluate('location.hash = "search"');
  await page.goBack();
  deliver();
  await page.locator('#navbar_learn').waitFor();
  // Even `index` had not run when the noting began, though its panel was active. `search` was left
  // before the file came and is dropped.
  expect(await page.evaluate('routes')).toEqual(['index']);
});

test('a link that opens the app on a phone is noted for later', async () => {
  const page = await openApp({ phone: 'ios' });
  await page.locator('#navbar_learn').waitFor();
  // Clears the storage first, so each answer holds just what that link left. The storage is read
  // in the same call, so the app must have noted the link before `emit` returns.
  const noted = (url: string) =>
    page.evaluate((url) => {
      localStorage.clear();
      window.phone.emit('App', 'appUrlOpen', { url });
      return { ...localStorage };
    }, url);
  // The part after `#` is cut at `&target=`, and `dynpage/123` and `es` land under separate keys.
  // The next three links are kept whole.
  expect(await noted('x://open#dynpage/123&target=es')).toEqual({ push_notif: 'dynpage/123', push_notif_target: 'es' });
  expect(await noted('app://dynpage/5')).toEqual({ push_notif: 'app://dynpage/5' });
  expect(await noted('app_deeplink://#progress')).toEqual({ deeplink_from_push_notif: 'app_deeplink://#progress' });
  expect(await noted('app://de')).toEqual({ switch_app_from_push_notif: 'app://de' });
  expect(await noted('https://elsewhere.example')).toEqual({});
});
