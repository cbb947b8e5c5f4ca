/*
 * Browser tests that drive the app through its addresses: pages of the course under `#page/`,
 * remote pages under `#dynpage/`. Each test opens the app anew, through `openApp` or through
 * `Learner`, and then works on its Playwright page. Tests of remote pages use `publish` to put an
 * HTML file into the data folder that the test setup provides. The app answers a change of hash in
 * its own time, so a test waits or polls for the new screen before it looks at anything on it.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { expect, inject, test } from 'vitest';
import { findRoute } from '../app/routers/routes';
import { readSources } from '../scripts/course/sources.mjs';
import { type Options, openApp } from './app';
import { Learner } from './Learner';

const { pages } = readSources();

test.each(['en', 'fr'])('every page of the course has its text in "%s", and no link of it leads nowhere', async (language) => {
  const page = await openApp({ language });
  // A link in the footer shows that the app has drawn itself, so the first change of hash below
  // meets a running app.
  await page.locator('#mainFooter a').first().waitFor();
  // The computed key picks the column of the language: with "fr" it reads `title_fr`.
  for (const { id, [`title_${language}`]: title } of pages) {
    await page.evaluate((hash) => {
      location.hash = hash;
    }, `page/${id}`);
    // The heading may still be that of the previous page for a moment. The links are read only
    // once the title fits, or they could belong to the page before.
    await expect.poll(() => page.locator('#pageTitle').textContent(), { message: id, interval: 5 }).toBe(title);
    const links = page.locator('#page a');
    // A link without `href` counts as an empty string, which the pattern below refuses.
    for (const href of await links.evaluateAll((all) => all.map((link) => link.getAttribute('href') ?? ''))) {
      expect(href, id).toMatch(/^(#\w|https:|mailto:)/);
      // The pattern wants a word character after `#`, so a bare `#` fails there; `#page/140100`
      // passes it and must then also match a route.
      if (href.startsWith('#')) expect(findRoute(href), `${id}: ${href}`).toBeDefined();
    }
  }
});

test('the learner chooses cards in a lesson, and comes back to the same place', async () => {
  const page = await openApp({ path: '#page/1900101' });
  // A locator is looked up again at each use, so this one also finds the card after the page has
  // been left and drawn anew.
  const lastCard = page.locator('.cardlist-element').last();
  await lastCard.getByLabel('learn this flashcard').click();
  await lastCard.getByText('In your learning stack').waitFor();
  const place = () => page.locator('#page').evaluate(({ scrollTop }) => scrollTop);
  const left = await place();
  // At zero the test would prove nothing, since a page that forgot its place starts there too.
  expect(left).toBeGreaterThan(0);

  await page.locator('#navbar_explore').click();
  await page.locator('#explore.active:not(.animation-active)').waitFor();
  await page.locator('[data-back]').click();
  await lastCard.getByText('In your learning stack').waitFor();
  await expect.poll(place).toBe(left);

  await page.getByLabel('Finding your way').click();
  await page.locator('#pageTitle').getByText('Finding your way').waitFor();
  // Following a link starts at the top; only the way back restores a place.
  await expect.poll(place).toBe(0);
});

test('an address without a page says so and leads on', async () => {
  const page = await openApp({ path: '#page/300' });
  await page.locator('#page').getByText('I can’t find this page.').waitFor();
  await page.locator('#page').getByRole('link', { name: 'Home' }).click();
  await page.locator('#index.active').waitFor();
});

test('the tenth tap on the logo of the information page opens the update of the content', async () => {
  const page = await openApp({ path: '#page/140100' });
  // Nine taps must leave the address alone and one more must change it, so a count that is off by
  // one fails on either side.
  for (let taps = 0; taps < 9; taps++) await page.locator('.zorv_logo').click();
  expect(page.url()).toContain('#page/140100');
  await page.locator('.zorv_logo').click();
  await page.waitForURL(/#config\/update$/);
});

async function publish(name: string, html: string): Promise<void> {
  const folder = join(inject('dataFolder'), 'storage/pages');
  // With `recursive`, a folder that is already there is no error, so several tests can publish
  // into it.
  await mkdir(folder, { recursive: true });
  await writeFile(join(folder, name), html);
}

/**
 * `JSON.stringify` makes the route a quoted literal: the browser evaluates `location.hash =
 * "page/1900101"`.
 */
const goTo = (page: Page, route: string) => page.evaluate(`location.hash = ${JSON.stringify(route)}`);

test('a rating stays with its page, also after a reload', async () => {
  const learner = await Learner.open({ path: '#page/1900101' });
  const { page } = learner;
  // Matches whichever radio button is checked at the time of use: none on the other page, the
  // third one again after the return.
  const rating = page.getByRole('radio', { checked: true });
  await page.getByRole('radio', { name: '3 out of 5' }).check();
  await learner.tap('Finding your way');
  await learner.sees('Finding your way');
  expect(await rating.count()).toBe(0);

  await goTo(page, 'page/1900101');
  await rating.waitFor();
  await page.reload();
  expect(await rating.getAttribute('value')).toBe('3');
});

test('a suggestion goes to the contact form, and names its page', async () => {
  const learner = await Learner.open({ path: '#page/1900102' });
  // The route is set on the context, not on the page, so that it also covers the tab that the tap
  // opens.
  await learner.page.context().route('**/api/messages/**', (route) => route.fulfill({ body: '' }));
  // The wait has to begin before the tap, or the new tab could open unnoticed.
  const opening = learner.page.context().waitForEvent('page');
  await learner.tap('Write to us');
  const form = await opening;
  await form.waitForURL(/contactForm/);
  // The record is JSON at the end of the address. `decodeURI` undoes the encoding of the whole;
  // the message inside is encoded once more and gets its own decoding below.
  const record = JSON.parse(decodeURI(form.url().split('contactForm/')[1]!));
  expect([decodeURIComponent(record.message), record.card_id]).toEqual([
    'PAGE - 1900102 - Finding your way - \n\nProblem description:',
    '1900102',
  ]);
});

test('a remote page has its values and its taps, and runs no script', async () => {
  // Two ways to run code: a script element, and a handler on an image that loads.
  const scripts = '<script>window.ran = true</script><img src="images/default-avatar.png" onload="window.ran = true">';
  const cards = '<span class="cardsWithTag" id="gen_1900101"></span>';
  await publish('news.html', `<p>You know <span class="nbCardKnown">some</span> cards.</p>${scripts}${cards}`);
  // The browser reports the handler as soon as the text is parsed, long before it is cleaned and shown.
  const learner = await Learner.open({ path: '#dynpage/news.html', progress: { known: 7 }, expectedErrors: /inline event handler/ });
  const text = learner.page.locator('#dynamic_content');
  // The file says "some"; the number has to come from the progress given above.
  await text.getByText('You know 7 cards.').waitFor();
  expect(await text.innerHTML()).not.toContain('window.ran');
  await text.getByLabel('learn this flashcard').last().click();
  await text.getByText('In your learning stack').waitFor();
});

test('a remote page that is missing or takes too long can be tried again', async () => {
  // The clock must be installed before the app loads, so that the app's own timers run on it.
  const before = (page: Page) => page.clock.install();
  const learner = await Learner.open({ path: '#dynpage/late.html', before, expectedErrors: /late\.html/ });
  const { page } = learner;
  const failure = page.locator('#dynpage').getByText('I couldn’t load this screen');
  const retry = page.locator('#dynpage .btn-main');
  // The first attempt fails because the file is published only after this.
  await failure.waitFor();

  await publish('late.html', '<p>Here at last</p>');
  // A handler that does nothing leaves the request hanging. It serves one request only, so the
  // second retry reaches the server.
  await page.route('**/late.html', () => {}, { times: 1 });
  // The request must be under way before the clock jumps, and the old message gone, or the next
  // click could hit the button of the first failure.
  await Promise.all([page.waitForRequest('**/late.html'), retry.click()]);
  await failure.waitFor({ state: 'detached' });
  // Ten seconds pass at once, enough for the app to give up on the hanging request and offer the
  // button again.
  await page.clock.fastForward(10_000);
  await retry.click();
  await page.getByText('Here at last').waitFor();
});

test('a path out of the folder is not fetched, and a number is a page of the course', async () => {
  const requests: string[] = [];
  // Listening starts before the app loads, so the list has its requests from the first one on.
  const before = async (page: Page) => page.on('request', (request) => requests.push(request.url()));
  // The browser does not resolve `..` in a hash, so the app gets this path as it is written.
  const learner = await Learner.open({ path: '#dynpage/../content/web/es/timestamp.txt', before });
  const missing = learner.page.locator('#dynpage.active').getByText('I can’t find this page.');
  await missing.waitFor();
  expect(requests.filter((address) => address.includes('timestamp'))).toEqual([]);

  await goTo(learner.page, 'dynpage/1900102');
  await learner.sees('Finding your way');
  // One step back must lead to the earlier screen, not to the address that led on to the course
  // page.
  await learner.page.goBack();
  await missing.waitFor();
});

test.each<[Options['phone'], string]>([
  ['android', 'https://store.example/app'],
  ['ios', 'https://store.example/app?action=write-review'],
])('on %s the button to rate the app opens %s, once', async (phone, url) => {
  await publish(`rate-${phone}.html`, '<a class="btn-ratezorv" href="https://store.example/app" target="_blank"><b>Rate</b></a>');
  const learner = await Learner.open({ phone, path: `#dynpage/rate-${phone}.html` });
  // The simulated launcher really opens a tab for a web address; this answers it with an empty
  // page.
  await learner.page.context().route('https://store.example/**', (route) => route.fulfill({ body: '' }));
  await learner.tap('Rate');
  // Keeps calls of `openUrl` and `openInWebView` from any plugin, so a second opening by another
  // way would also break the comparison with a single call.
  const opened = () => learner.page.evaluate(() => window.phone.calls.filter(({ method }) => /^open(Url|InWebView)/.test(method)));
  await expect.poll(opened).toEqual([{ plugin: 'AppLauncher', method: 'openUrl', options: { url } }]);
});

test('an iPhone offers another course in the app itself', async () => {
  // The link has an address of its own, yet on an iPhone the tap has to bring up a dialog of the
  // app.
  await publish('courses.html', '<p class="other_zorv"><a id="other_zorv_en" href="https://store.example/en">More</a></p>');
  const learner = await Learner.open({ phone: 'ios', path: '#dynpage/courses.html' });
  await learner.tap('More');
  await learner.page.getByRole('dialog').getByText('Do you want to start learning English?').waitFor();
});
