import { mkdtemp, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { afterAll, describe, expect, inject, test } from 'vitest';
import { Latch } from '../app/platform/Latch';
import { addAccount } from './addAccount';
import { type Options, startServer } from './app';
import { Learner } from './Learner';
import { buildSite, serveSite } from './site';
import { startCompanionSite } from './startCompanionSite';

const EMAIL = 'ana+es@school.example';
const PASSWORD = 'año:€ntero';

// Hosts are fixed by the build, so an installation that has the companions needs one of its own.
const site = await startCompanionSite();
const folder = await mkdtemp(join(inject('site'), 'companions-'));
await buildSite(folder, site.settings);
const server = await serveSite(folder);
site.accounts = server.address;
await addAccount(server.dataFolder, EMAIL, PASSWORD);
afterAll(() => Promise.all([site.stop(), server.stop()]));

const open = (options: Options) => Learner.open({ address: server.address, ...options });

/** An iPhone that has an account, once its course is open. */
async function openSignedIn(options: Options = {}): Promise<Learner> {
  const before = async (page: Page) => {
    await page.addInitScript(`if (top === window) Object.assign(localStorage, { userEmail: '${EMAIL}', userPassword: '${PASSWORD}' })`);
    await options.before?.(page);
  };
  const learner = await open({ phone: 'ios', progress: { known: 5, variables: { userEmail: EMAIL } }, ...options, before });
  await learner.page.locator('#navbar_learn').waitFor({ state: 'attached' });
  return learner;
}

const isFree = (page: Page) => page.locator('#busy').waitFor({ state: 'hidden' });
const go = (page: Page, route: string) => page.evaluate(`location.hash = '${route}'`);
const frameOf = (page: Page) => page.locator('.panel.active:not(.animation-active) iframe');

/** Answers the frame's address. */
async function seesInFrame(page: Page, text: string): Promise<string> {
  await frameOf(page).contentFrame().getByText(text).waitFor();
  await isFree(page);
  return (await frameOf(page).getAttribute('src'))!;
}

/** Resolves when the app has had the message: its listener came before this one. */
async function post(page: Page, frame: string, message: object): Promise<void> {
  await page.evaluate(`void (window.arrival = new Promise((resolve) => addEventListener('message', () => resolve())))`);
  const sender = await (await page.locator(frame).elementHandle())!.contentFrame();
  await sender!.evaluate(`parent.postMessage(${JSON.stringify(message)}, '*')`);
  await page.evaluate('arrival');
}

describe('the companion site', () => {
  const FRAME = '#iframe-zorvweb';

  test('signs the learner on, leads into the app, and comes back where it was', async () => {
    const learner = await openSignedIn({ size: 'wide' });
    const { page } = learner;
    expect(await page.locator('#sideitem_zorvweb').count()).toBe(0);
    await go(page, 'zorvweb');
    const front = encodeURIComponent(`${site.origin}/?lang=en`);
    expect(await seesInFrame(page, `Hello ${EMAIL}`)).toContain(`&redirect_to=${front}&target_lang=es&preferred=true&lang=en`);

    await post(page, FRAME, { eventType: 'normal', location: '/lessons/3' });
    expect(await page.locator('#busy').isVisible()).toBe(true);
    await post(page, FRAME, { eventType: 'domReady' });
    expect(await page.locator('#busy').isVisible()).toBe(false);

    await page.evaluate(
      `document.body.append(Object.assign(document.createElement('iframe'), { id: 'other', src: '${site.origin}/vivovudi/' }))`,
    );
    await page.frameLocator('#other').getByText('Hello guest').waitFor({ state: 'attached' });
    await post(page, '#other', { eventType: 'app', route: '?appUrl=dialog', location: 'elsewhere' });
    await post(page, FRAME, { eventType: 'external', route: 'javascript:alert(1)' });
    expect([await page.evaluate('location.hash'), await page.getByRole('dialog').isVisible()]).toEqual(['#zorvweb', false]);

    await post(page, FRAME, { eventType: 'app', route: `${site.origin}/zorv_es/?appUrl=page/1900101` });
    await learner.sees('At the café');
    await page.locator(FRAME).waitFor({ state: 'detached' });
    await page.locator('#sideitem_zorvweb').click();
    expect(await seesInFrame(page, `Hello ${EMAIL}`)).toContain(`&redirect_to=${site.origin}/lessons/3&`);

    await post(page, FRAME, { eventType: 'app', route: `${site.origin}/zorv_fr/?appUrl=page/1900101` });
    await page.getByRole('dialog').getByText('another course: French').waitFor();
  });

  test('says that it has not let a stranger in, and leads home', async () => {
    const learner = await open({ path: '#zorvweb', expectedErrors: /401/ });
    await learner.page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
    await learner.arrivesAt('index');
    expect(await learner.page.locator(FRAME).count()).toBe(0);
  });

  test('a sign-on that does not come holds nobody, and the chat opens without it', async () => {
    const { page } = await openSignedIn({ before: (page) => page.clock.install() });
    await page.route('**/authorize/**', () => {});
    const waitInVain = async (route: string) => {
      await Promise.all([page.waitForRequest('**/authorize/**'), go(page, route)]);
      await page.clock.fastForward(9000);
      expect(await page.locator('#busy').isVisible()).toBe(false);
      await page.clock.fastForward(6000);
    };
    await waitInVain('zorvchatai');
    await seesInFrame(page, 'Hello guest');
    await waitInVain('zorvweb');
    await page.getByRole('dialog').getByText("couldn't load this page").waitFor();
  });

  test('the mask after a late sign-on has a limit of its own, and leaving ends it', async () => {
    const learner = await openSignedIn({ before: (page) => page.clock.install() });
    const { page } = learner;
    const isGranted = new Latch();
    await page.route('**/authorize/**', (route) => isGranted.when().then(() => route.continue()));
    await page.route('**/authenticate/**', (route) => route.fulfill({ contentType: 'text/html', body: 'Never ready' }));
    await Promise.all([page.waitForRequest('**/authorize/**'), go(page, 'zorvweb')]);
    await page.clock.fastForward(7000);
    isGranted.open();
    await page.frameLocator(FRAME).getByText('Never ready').waitFor();
    expect(await page.locator('#busy').isVisible()).toBe(true);
    await page.clock.fastForward(7000);
    expect(await page.locator('#busy').isVisible()).toBe(false);

    await post(page, FRAME, { eventType: 'normal' });
    await page.goBack();
    await learner.arrivesAt('index');
    expect(await page.locator('#busy').isVisible()).toBe(false);
  });
});

describe('the chat', () => {
  const FRAME = '#iframe-zorvchatai';

  test('knows a learner who has an account, and hears that an iPhone leaves', async () => {
    const learner = await openSignedIn({ path: '#dashboard' });
    await learner.tap(/Dodivizo-RI/);
    const address = await seesInFrame(learner.page, `Hello ${EMAIL}`);
    expect(address).toContain(`&redirect_to=${site.origin}/vivovudi/?immersive_mode=true&zorv_app_email=${EMAIL}&`);
    site.heard.length = 0;
    await learner.page.locator('[data-back]').click();
    await learner.arrivesAt('dashboard');
    await expect.poll(() => site.heard).toEqual(['beforeQuit']);
    await learner.page.getByRole('link', { name: 'Online courses' }).waitFor();
  });

  test('opens for a guest, asks before a link leads outside, and is not heard once it is left', async () => {
    const learner = await open({ path: '#explore', language: 'fr' });
    const { page } = learner;
    await learner.tap(/Dodivizo-RI/);
    expect(await seesInFrame(page, 'Hello guest')).toMatch(/zorv_app_email=unknown&.*&target_lang=es&preferred=true$/);
    await post(page, FRAME, { eventType: 'external', route: `${site.origin}/embed/outside` });
    const [outside] = await Promise.all([page.context().waitForEvent('page'), page.getByRole('button', { name: 'Oui' }).click()]);
    await outside.getByText('Video outside').waitFor();

    await page.goBack();
    await learner.arrivesAt('explore');
    await post(page, FRAME, { eventType: 'app', route: '?appUrl=dialog' });
    expect(await page.evaluate('location.hash')).toBe('#explore');
  });

  test('says so when its site hangs, but lets a page stay that has come', async () => {
    const learner = await open({ path: '#dashboard', before: (page) => page.clock.install() });
    const { page } = learner;
    await page.route('**/vivovudi/**', () => {}, { times: 1 });
    await Promise.all([page.waitForRequest('**/vivovudi/**'), learner.tap(/Dodivizo-RI/)]);
    await page.clock.fastForward(15_000);
    await learner.tap('Retry now');
    await seesInFrame(page, 'Hello guest');
    await page.clock.fastForward(15_000);
    expect(await page.locator(FRAME).count()).toBe(1);
  });

  test('has Android ask for the microphone', async () => {
    const before = (page: Page) => page.addInitScript('navigator.mediaDevices.getUserMedia = async (wish) => { window.asked = wish }');
    const { page } = await open({ phone: 'android', path: '#zorvchatai', before });
    await seesInFrame(page, 'Hello guest');
    await post(page, FRAME, { eventType: 'askForMicPermission' });
    await expect.poll(() => page.evaluate('window.asked')).toEqual({ audio: true });
  });
});

describe('the tutorial video', () => {
  test('opens from home, ends when it is left, and says when it does not come', async () => {
    const learner = await open({ before: (page) => page.clock.install() });
    const { page } = learner;
    await learner.tap('See how it works');
    expect(await seesInFrame(page, 'Video KavaTriloEn')).toContain('autoplay=1');
    await page.goBack();
    await learner.arrivesAt('index');
    expect(await page.locator('iframe').count()).toBe(0);

    const isBack = new Latch();
    await page.route('**/embed/**', (route) => isBack.when().then(() => route.continue()));
    await learner.tap('See how it works');
    await page.locator('#busy').waitFor();
    await page.clock.fastForward(15_000);
    await page.getByText("The video didn't load").waitFor();
    isBack.open();
    await learner.tap('Retry now');
    await seesInFrame(page, 'Video KavaTriloEn');
  });

  test("plays on a phone's home screen, and not behind other screens", async () => {
    const { page } = await open({ phone: 'android' });
    await seesInFrame(page, 'Video KavaTriloEn');
    await page.locator('#navbar_explore').click();
    await page.locator('#index iframe').waitFor({ state: 'detached' });
    await page.goBack();
    await seesInFrame(page, 'Video KavaTriloEn');
  });

  test.each([
    ['home', ''],
    ['the wizard', '#startwizard/page/1638840'],
  ])("in %s says that its host is down, in place of the browser's error page", async (_, path) => {
    const before = (page: Page) => page.route(`${site.origin}/embed/**`, (request) => request.abort());
    const learner = await open({ phone: 'android', path, before, expectedErrors: /ERR_FAILED/ });
    await learner.reads("The video didn't load");
    expect(await learner.screen.locator('iframe').count()).toBe(0);
  });
});

describe('the news', () => {
  test('lead from the information page to pages of the app', async () => {
    const learner = await Learner.open({ path: '#page/140100', language: 'fr' });
    await learner.tap('Lire les actualités');
    await learner.tap(/comment ta série grandit/);
    await learner.sees('Ta série de jours');
  });

  test("are the host's, as plain text and with web links only, and say when they do not come", async () => {
    const own = await startServer();
    const posts = [
      { title: '<img src=x> & more', link: 'https://blog.example/more', date: new Date(Date.now() - 3.5 * 86_400_000) },
      { title: 'Trap', link: 'javascript:alert(1)' },
    ];
    await writeFile(join(own.dataFolder, 'news.json'), JSON.stringify({ en: posts }));
    const before = (page: Page) => page.route('**/feed/**', (route) => route.fulfill({ body: '<html>Sign in' }), { times: 1 });
    const learner = await Learner.open({ address: own.address, path: '#zorvOnline', before });
    await learner.tap('Retry now');
    const rows = learner.page.locator('#zorvOnlineNews .row');
    await expect.poll(() => rows.locator('h2, p').allTextContents()).toEqual(['<img src=x> & more', '3 days ago', 'Trap', '']);
    expect(await Promise.all([0, 1].map((row) => rows.nth(row).getAttribute('href')))).toEqual(['https://blog.example/more', null]);
  });

  test('offer the blog in their place where there is one, and count a tap on the social page', async () => {
    const before = (page: Page) => page.route('**/feed/**', (route) => route.abort());
    const { page } = await open({ phone: 'android', path: '#zorvOnline', before, expectedErrors: /ERR_FAILED/ });
    expect(await page.getByRole('link', { name: 'Read our blog' }).getAttribute('href')).toBe(`${site.origin}/en/blog/`);
    await page.locator('.btn-facebook-page').click();
    await expect.poll(() => site.reports.filter((report) => report.includes('fbLike'))).toHaveLength(1);
  });
});

test.each([
  ['zorvchatai', "couldn't load this page", 'Hello guest'],
  ['video-tutorial', "The video didn't load", 'Video KavaTriloEn'],
])("%s says that its site is down, in place of the browser's error page, and tries again", async (route, failure, content) => {
  const before = (page: Page) => page.route(`${site.origin}/**`, (request) => request.abort());
  const learner = await open({ path: `#${route}`, before, expectedErrors: /ERR_FAILED/ });
  await learner.page.getByText(failure).waitFor();
  expect(await learner.page.locator('iframe').count()).toBe(0);
  await learner.page.unrouteAll();
  await learner.tap('Retry now');
  await seesInFrame(learner.page, content);
});

test('an installation without companions hides them, and their addresses say so', async () => {
  const learner = await Learner.open({ path: '#dashboard' });
  const { page } = learner;
  const requests: string[] = [];
  page.on('request', (request) => requests.push(request.url()));
  for (const [route, shown] of [
    ['dashboard', '.link-list'],
    ['explore', '.explore-lists'],
    ['zorvweb', ':text("has no companion site")'],
    ['zorvchatai', ':text("has no companion site")'],
    ['video-tutorial', ':text("has no tutorial video")'],
  ] as const) {
    await go(page, route);
    await page.locator(`.panel.active:not(.animation-active) ${shown}`).waitFor();
    expect(await page.locator('.panel.active').getByText('Dodivizo-RI').count()).toBe(0);
  }
  expect(requests.filter((address) => address.includes('authorize'))).toEqual([]);
});

test('a branded course without a logo shows no broken picture', async () => {
  const before = (page: Page) =>
    page.route(/data\/localized.*\.json/, async (route) =>
      route.fulfill({ json: { ...(await (await route.fetch()).json()), IS_BRANDING_APP: true } }),
    );
  const { page } = await Learner.open({ path: '#page/140100', before, expectedErrors: /branded_logo/ });
  await page.getByRole('heading', { name: 'powered by' }).waitFor();
  await expect.poll(() => page.locator('img[src*="branded_logo"]').evaluate((logo) => logo.getClientRects().length)).toBe(0);
});
