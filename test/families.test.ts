import { readdirSync } from 'node:fs';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { routeConfig } from '../app/routers/routes';
import { type Options, openApp } from './app';
import { goOffline } from './goOffline';

const built = readdirSync('app/routers/handlers').flatMap((file) => /^(\w+)\.ts$/.exec(file)?.[1] ?? []);
const onDemand = built.filter((family) => family !== 'home');

/** The address of a family's code, in a build and in development. */
const codeOf = (family: string) => new RegExp(`/(assets/${family}-[\\w-]+\\.js|routers/handlers/${family}\\.ts)`);

const LESSON = 'page/1900101';
const NOT_LOADED = /could not be loaded|Failed to load resource/;

const usableHome = (page: Page) => page.locator('#index.active a.btn-main[href]').waitFor();
const goTo = (page: Page, route: string) => page.evaluate(`location.hash = '${route}'`);
const lessonCard = (page: Page) => page.locator('#page.active .cardlist-element').first();
const retry = (page: Page) => page.getByRole('button', { name: 'Retry now' });

/** Opens the app while the code of the pages is on its way, until `arrive` is called. */
async function openWithSlowPages(options: Options = {}) {
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  const page = await openApp({
    ...options,
    before: (page) => page.route(codeOf('page'), (route) => released.then(() => route.continue())),
  });
  const asked = async () => {
    const response = page.waitForResponse(codeOf('page'));
    release();
    return (await response).url();
  };
  return { page, arrive: async () => void (await page.evaluate(`import('${await asked()}').then(() => {})`)) };
}

test('every file of handlers has the name of a family in the route table', () => {
  expect(routeConfig.map(([, family]) => family)).toEqual(expect.arrayContaining(built));
});

test('home comes alone, the other families follow by themselves, and their screens open without a network', async () => {
  const asked: string[] = [];
  let openCourse = () => {};
  const course = new Promise<void>((resolve) => (openCourse = resolve));
  const page = await openApp({
    dark: true,
    async before(page) {
      page.on('request', (request) => asked.push(request.url()));
      await page.route(/zorv_content_/, (route) => course.then(() => route.continue()));
    },
  });
  const chunks = () => onDemand.flatMap((family) => asked.find((url) => codeOf(family).test(url)) ?? []);
  await page.locator('#index.active .message').waitFor();
  await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve)));
  expect(chunks()).toEqual([]);

  // The poll for a message must not be under way when the network goes.
  await Promise.all([page.waitForResponse(/messaging\/poll/), openCourse()]);
  await expect.poll(chunks).toHaveLength(onDemand.length);
  await goOffline(page);

  await goTo(page, LESSON);
  await lessonCard(page).waitFor();
  await goTo(page, 'learn/stack');
  await page.locator('.learning-stack-lst .row').first().waitFor();
  await goTo(page, 'learn/learnTO/none');
  await page.locator('.btn-returncard').waitFor();
  expect(await page.locator('#flashcard').evaluate((panel) => getComputedStyle(panel).display)).toBe('grid');
  expect(await page.evaluate(() => ([...document.styleSheets].at(-1)!.ownerNode as Element).id)).toBe('dark-mode-css');
});

test('a screen that has waited for its code comes as its link asked', async () => {
  const { page, arrive } = await openWithSlowPages();
  await usableHome(page);
  await page.evaluate(`document.addEventListener('animationstart', ({ target }) => { if (target.id === 'page') window.move ??= target.className });
    document.body.insertAdjacentHTML('beforeend', '<a href="#${LESSON}" data-transition="up" data-reverse="false"></a>');
    document.body.lastChild.click()`);
  expect(await page.locator('.panel.active').getAttribute('id')).toBe('index');
  await arrive();
  await expect.poll(() => page.evaluate('window.move')).toContain('enter-up forward');
});

test('a line says that a screen is on its way, and the one before stays until then', async () => {
  const { page, arrive } = await openWithSlowPages();
  const line = () =>
    page.evaluate(() => document.getAnimations().filter((one) => (one as CSSAnimation).animationName === 'come-nearer').length);
  await usableHome(page);
  await page.setViewportSize({ width: 390, height: 500 });
  await goTo(page, 'learn/stack');
  await page.locator('#learningStack.active:not(.animation-active) .row').first().waitFor();
  expect(await line()).toBe(0);
  await page.locator('#learningStack').evaluate((panel) => (panel.scrollTop = 50));
  await goTo(page, LESSON);
  await expect.poll(line).toBe(1);
  await page.locator('.learning-stack-lst .row').nth(1).click();
  await page.getByText('Set aside').waitFor();
  await page.goBack();
  await expect.poll(line).toBe(0);
  expect(await page.locator('#learningStack').evaluate((panel) => panel.scrollTop)).toBe(50);
  await arrive();
  expect(await page.locator('.panel.active').getAttribute('id')).toBe('learningStack');
  await goTo(page, LESSON);
  await lessonCard(page).waitFor();
  expect(await line()).toBe(0);
});

test('a form takes no text that would be lost when the next screen comes', async () => {
  const { page } = await openWithSlowPages({ path: '#card/new/userCat_800' });
  const field = page.locator('#card textarea').first();
  await field.fill('gnu');
  await goTo(page, LESSON);
  await page.locator('body.panel-awaited').waitFor();
  await page.keyboard.type(' and more');
  await page.goBack();
  await page.locator('body:not(.panel-awaited)').waitFor();
  expect(await field.inputValue()).toBe('gnu');
  await field.fill('ñu');
  expect(await field.inputValue()).toBe('ñu');
});

test("the phone's back button gives up a screen that is on its way", async () => {
  const { page, arrive } = await openWithSlowPages({ phone: 'android' });
  await usableHome(page);
  await goTo(page, LESSON);
  await page.locator('body.panel-awaited').waitFor();
  await page.evaluate(() => window.phone.emit('App', 'backButton'));
  await page.locator('body:not(.panel-awaited)').waitFor();
  await arrive();
  expect(await page.locator('.panel.active').getAttribute('id')).toBe('index');
  expect(await page.evaluate(() => window.phone.calls.filter(({ method }) => method === 'exitApp'))).toEqual([]);
});

test('a later navigation does not wait for the code of an earlier one, which is dropped', async () => {
  const { page, arrive } = await openWithSlowPages({ path: `#${LESSON}` });
  await page.locator('#page.active .dots').waitFor();
  await page.locator('#navbar_learn').click();
  await page.locator('#learningStack.active .row').first().waitFor();
  await arrive();
  await page.locator('.learning-stack-lst .row').first().click();
  await page.getByText('Set aside').waitFor();
  expect(await page.locator('#page .cardlist-element').count()).toBe(0);
});

test('Back leads past the screens that never came', async () => {
  const { page, arrive } = await openWithSlowPages({ path: `#${LESSON}` });
  const open = (lesson: string) => page.locator(`#explore2.active a[href="#${lesson}"]`).click();
  const stepBack = async (to: string) => {
    await page.goBack();
    await expect.poll(() => page.url()).toMatch(new RegExp(`#${to}$`));
  };
  await goTo(page, 'explore/2/1900100');
  for (const lesson of ['page/1900102', 'page/1900103', 'page/1900104']) await open(lesson);
  await stepBack('explore/2/1900100');

  // The learner has gone back to this lesson, so the next one does not take its place.
  await stepBack(LESSON);
  await open('page/1900102');
  await arrive();
  await lessonCard(page).waitFor();
  await stepBack(LESSON);
});

test('a form that was left for a late screen asks again before it loses a text', async () => {
  const { page, arrive } = await openWithSlowPages({ path: '#card/new/userCat_800' });
  const field = page.locator('#card.active:not(.animation-active) textarea').first();
  await field.waitFor();
  await goTo(page, `dyn${LESSON}`);
  await page.locator('body.panel-awaited').waitFor();
  await arrive();
  await lessonCard(page).waitFor();
  await page.goBack();
  await field.fill('gnu');
  await page.locator('#navbar_learn').click();
  await page.getByRole('button', { name: 'No', exact: true }).click();
  expect(await field.inputValue()).toBe('gnu');
});

test('a link that is refused while a screen is on its way does not cost a form its text later', async () => {
  const { page } = await openWithSlowPages({ path: '#card/new/userCat_800' });
  const field = page.locator('#card.active:not(.animation-active) textarea').first();
  await field.waitFor();
  await goTo(page, LESSON);
  await page.locator('body.panel-awaited').waitFor();
  await page.context().setOffline(true);
  await goTo(page, 'zorvOnline');
  await page.getByRole('button', { name: 'Ok', exact: true }).click();
  await expect.poll(() => page.url()).toContain(LESSON);
  await page.goBack();
  await page.locator('body:not(.panel-awaited)').waitFor();
  await field.fill('gnu');
  await page.locator('#navbar_learn').click();
  await page.getByRole('button', { name: 'No', exact: true }).click();
  expect(await field.inputValue()).toBe('gnu');
});

test('code that cannot be loaded is tried again, and the page stays while there is no network', async () => {
  const page = await openApp({ expectedErrors: NOT_LOADED, before: (page) => page.route(codeOf('page'), (route) => route.abort()) });
  await usableHome(page);
  await page.context().setOffline(true);
  await goTo(page, LESSON);
  const probe = page.waitForEvent('requestfailed', (request) => request.method() === 'HEAD');
  await retry(page).click();
  await probe;
  await retry(page).waitFor();

  await page.context().setOffline(false);
  await page.unroute(codeOf('page'));
  await retry(page).click();
  await lessonCard(page).waitFor();
});

test('after a new release, trying again loads the page anew', async () => {
  let loads = 0;
  const page = await openApp({
    path: `#${LESSON}`,
    expectedErrors: NOT_LOADED,
    async before(page) {
      page.on('request', (request) => request.isNavigationRequest() && loads++);
      await page.route(codeOf('page'), (route) => (loads === 1 ? route.fulfill({ status: 404 }) : route.continue()));
    },
  });
  await retry(page).click();
  await lessonCard(page).waitFor();
  expect(loads).toBe(2);
});
