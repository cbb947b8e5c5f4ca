/*
 * Moves through the app by addresses, menus and back buttons, and checks which panel is shown, how
 * it came and where the focus lies. Screens are addressed by the hash, so setting `location.hash`
 * stands for a typed address. After a move the tests wait until the new panel is active and
 * nothing is animated, because the app ignores taps before that. On the simulated phone the
 * hardware back button is an event sent through `window.phone`.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { routeConfig } from '../app/routers/routes';
import { openApp } from './app';
import { goOffline } from './goOffline';

/**
 * Turns a route pattern into an address that can be opened: `learn/:type(/:level)` becomes
 * `learn/140200`. The optional part is cut first, and the rule for any other parameter comes last,
 * or it would also take those that need a value of their own.
 */
const example = (pattern: string) =>
  pattern
    .replace(/\(.*\)/, '')
    .replace(':metric', 'nb-cards-known-total')
    .replace(/[:*](step|end|indexMin|level|time)/g, '1')
    .replace(/[:*]\w+/g, '140200');

test('every address leads to a screen', async () => {
  const page = await openApp();
  await page.locator('#mainFooter a').first().waitFor();
  for (const [pattern] of routeConfig) {
    const route = example(pattern);
    await page.evaluate((hash) => {
      location.hash = hash;
    }, route);
    const shown = page.locator('.panel.active');
    // A panel without a single letter or digit counts as empty. The route serves as the message,
    // so a failure in this loop names its address.
    await expect.poll(() => shown.textContent(), { message: route }).toMatch(/\w/);
    expect(await shown.count(), route).toBe(1);
  }
});

/** A tap while a page changes is dropped, so each one waits for the move before it. */
async function arrive(page: Page, panel: string): Promise<void> {
  await page.locator(`#${panel}.active`).waitFor();
  // A panel is already active while it slides in, so only the absence of `animation-active` shows
  // the end. Two panels can move at once, and `first()` keeps the locator from failing on that.
  await page.locator('.animation-active').first().waitFor({ state: 'detached' });
}

async function tap(page: Page, control: string, panel: string): Promise<void> {
  await page.locator(control).click();
  await arrive(page, panel);
}

/** Answers a function that tells how each panel has come since: "explore slide forward". */
async function watchMoves(page: Page): Promise<() => Promise<unknown>> {
  // Only the entering panel is recorded, as the leaving one is no longer `active`. A panel `learn`
  // with the classes `enter-slide forward` gives "learn slide forward".
  await page.evaluate(`window.moves = [];
    document.addEventListener('animationstart', ({ target }) => {
      const found = target.matches('.panel.active') && /enter-(\\S+) (\\w+)/.exec(target.className);
      if (found) moves.push([target.id, found[1], found[2]].join(' '));
    })`);
  return () => page.evaluate('moves');
}

const hashOf = (page: Page) => new URL(page.url()).hash;

test('menus lead on and mark the place, and back leads to where the learner came from', async () => {
  const page = await openApp({ size: 'wide' });
  const marked = () => page.locator('a.current').evaluateAll((links) => links.map(({ id }) => id));
  await page.getByRole('navigation', { name: 'Main menu' }).waitFor();
  await tap(page, '#sideitem_explore', 'explore');
  await tap(page, '#sideitem_about', 'page');
  // The side menu and the navigation bar each mark a link of their own, so two ids are expected.
  expect(await marked()).toEqual(['sideitem_about', 'navbar_dashboard']);
  await tap(page, '[data-back]', 'explore');
  expect(await marked()).toEqual(['sideitem_explore', 'navbar_explore']);
  await tap(page, '.btn-dashboard', 'index');
  expect(await marked()).toEqual(['navbar_index']);
});

test("the browser's back button slides back to the kept screen, its forward button on to a new one", async () => {
  const page = await openApp({ path: '#learn/stack' });
  const firstRow = page.locator('.learning-stack-lst .row').first();
  const setAside = page.getByText('Set aside');
  await firstRow.click();
  await setAside.waitFor();
  // Watching starts before the first move, as earlier ones can't be recovered.
  const moves = await watchMoves(page);
  await tap(page, '#learningStack .btn-main', 'learn');
  await page.goBack();
  await arrive(page, 'learningStack');
  // A new stack would no longer list that card.
  expect(await setAside.count()).toBe(1);
  await page.goForward();
  await arrive(page, 'learn');

  // A move that the learner has refused says nothing about the next one.
  await page.locator('#navbar_explore').click();
  await page.getByRole('button', { name: 'No' }).click();
  await page.goBack();
  await arrive(page, 'learningStack');
  expect(await setAside.count()).toBe(1);
  // The refused move to `explore` leaves no entry, so the list holds the first tap and the three
  // steps through the history.
  expect(await moves()).toEqual([
    'learn slide forward',
    'learningStack slide backward',
    'learn slide forward',
    'learningStack slide backward',
  ]);
});

test('an address that is none leads home at the start, and changes nothing later', async () => {
  const page = await openApp({ path: '#nowhere' });
  await arrive(page, 'index');
  // At the start the unknown address is also replaced in the location, not just ignored.
  expect(hashOf(page)).toBe('#index');
  await tap(page, '#navbar_progress', 'progress');
  await page.evaluate('location.hash = "nowhere"');
  await tap(page, '#navbar_explore', 'explore');
  // The history now ends with progress, nowhere, explore. One step back reaches the unknown
  // address, so the hash changes while the panel stays.
  await page.goBack();
  expect(hashOf(page)).toBe('#nowhere');
  expect(await page.locator('.panel.active').getAttribute('id')).toBe('explore');
});

test('a typed address that is also the id of a hidden panel leaves the focus on its screen', async () => {
  const page = await openApp({ path: '#dialog' });
  await arrive(page, 'dialogList');
  await tap(page, '#navbar_progress', 'progress');
  // The address `#dialog` belongs to the panel `dialogList`, but the browser itself looks for an
  // element with the id `dialog` when the hash changes. The focus must still end on the panel that
  // is shown.
  await page.evaluate('location.hash = "dialog"');
  await arrive(page, 'dialogList');
  expect(await page.evaluate('document.activeElement.id')).toBe('dialogList');
});

test('back from the address that the app was opened with leads home, not out of the app', async () => {
  const page = await openApp({ path: '#progress' });
  // No screen of the app comes before this one in the history, so a plain step back would leave
  // the app.
  await tap(page, '[data-back]', 'index');
});

test('a tap during a page change is dropped; a second change by the browser takes over from the first', async () => {
  const page = await openApp();
  await page.locator('#navbar_explore').waitFor();
  // Moves that only end by their time limit.
  await page.evaluate(() => document.documentElement.style.setProperty('--turn', '60s'));
  // The whole sequence runs in one call inside the page, so no round trip to the test comes
  // between the taps and the reading of the classes.
  const moving = await page.evaluate(async () => {
    const seen = () => [...document.querySelectorAll('.animation-active')].map(({ id, className }) => `${id}: ${className}`);
    document.querySelector<HTMLElement>('#navbar_explore')!.click();
    // The move begins when the categories are drawn, or the sign that they are on their way.
    while (!seen().length || document.querySelector('#explore .dots')) await new Promise(requestAnimationFrame);
    document.querySelector<HTMLElement>('#navbar_progress')!.click();
    const afterTaps = location.hash;
    location.hash = 'search';
    // `hashchange` is fired in a later task, so a listener added after the assignment still
    // catches it.
    await new Promise((resolve) => addEventListener('hashchange', resolve));
    return [afterTaps, ...seen()];
  });
  // The dropped tap leaves no trace: the address is still `#explore` when it is read. The panel
  // `explore`, which was on its way in, now leaves for `search`, and the start screen is no longer
  // in motion.
  expect(moving).toEqual([
    '#explore',
    'explore: panel animation-active leave-slide forward',
    'search: panel active animation-active enter-slide forward',
  ]);
  await arrive(page, 'search');
  // The moves that were cut short must not leave a second panel in view.
  expect(await page.locator('.panel:visible').count()).toBe(1);
});

test('a question keeps the focus, and gives way to Escape and to both back buttons', async () => {
  const page = await openApp({ phone: 'android', path: '#progress' });
  const dialog = page.getByRole('dialog');
  // An element without an id is told by its text, which is how the buttons of the question read as
  // "Yes" and "No".
  const focused = () => page.evaluate(() => document.activeElement?.id || document.activeElement?.textContent);
  const ask = async () => {
    // `press` focuses the link before it sends the key, so `navbar_index` is where the focus
    // should return once the question is closed.
    await page.locator('#navbar_index').press('Enter');
    await dialog.waitFor();
  };
  await page.locator('#navbar_index').waitFor();
  await page.evaluate('location.hash = "learn/steps/writing"');
  await arrive(page, 'learn');

  await ask();
  expect(await focused()).toBe('Yes');
  await page.keyboard.press('Shift+Tab');
  // The focus goes to the other button of the question and not to the page behind it.
  expect(await focused()).toBe('No');
  await page.keyboard.press('Escape');
  expect([await dialog.isVisible(), await focused()]).toEqual([false, 'navbar_index']);

  await ask();
  await page.evaluate(() => window.phone.emit('App', 'backButton'));
  await dialog.waitFor({ state: 'hidden' });
  // The phone's button closes the question and does nothing more, so the session's address is
  // unchanged.
  expect(hashOf(page)).toBe('#learn/steps/writing');

  await ask();
  // Here the browser has already taken the step, so the question closes and the app follows to the
  // earlier screen.
  await page.goBack();
  await arrive(page, 'progress');
  expect(await dialog.isVisible()).toBe(false);
});

test("the phone's back button leads home from the end of a session, and from there out of the app", async () => {
  const page = await openApp({ phone: 'android', path: '#explore' });
  const pressBack = () => page.evaluate(() => window.phone.emit('App', 'backButton'));
  await page.locator('#navbar_index').waitFor();
  // The session is entered from `explore`, so arriving at `index` shows that the button leads home
  // and not merely one step back.
  await page.evaluate('location.hash = "learn/review/finished"');
  await arrive(page, 'learn');
  await page.locator('header .btn-home').waitFor();
  await pressBack();
  await arrive(page, 'index');
  await pressBack();
  // The simulated phone logs the plugin calls. Exactly one `exitApp` shows that the first press
  // didn't ask to leave.
  await expect.poll(() => page.evaluate(() => window.phone.calls.filter(({ method }) => method === 'exitApp').length)).toBe(1);
});

test('the news need a connection', async () => {
  const page = await openApp({ path: '#progress' });
  await page.locator('#navbar_index').waitFor();
  // The connection goes only after the app has started, so that nothing but the news is affected.
  await goOffline(page);
  await page.evaluate('location.hash = "zorvOnline"');
  await page.getByRole('dialog').getByText('requires an internet connection').waitFor();
  // The address returns to the screen before, while the message stays open for the learner to
  // read.
  await expect.poll(() => hashOf(page)).toBe('#progress');
  expect(await page.getByRole('dialog').isVisible()).toBe(true);
});

test('the steps of an audio dialog follow each other in place', async () => {
  const page = await openApp({ development: true, path: '#dialog/7/audio' });
  await page.locator('#navbar_index').waitFor();
  const seen = await page.evaluate(`import('/app/routers/dialogPath.ts').then(({ goToNextDialogStep }) => {
    const before = history.length;
    const hashes = ['other', 'audio', 'audioOST', 'audioTST', 'chooseCard', 'finished'].map((step) => (goToNextDialogStep(step, '7'), location.hash));
    return [...hashes.map((hash) => hash.replace('#dialog/7/', '')), history.length - before];
  })`);
  // The argument is the step being left: `audio` leads to `steps/audioOST`, `chooseCard` to
  // `steps/finished`, and `finished` stays where it is. The closing 0 shows that each step
  // replaces the entry in the history, so one step back leaves the whole dialog.
  expect(seen).toEqual(['audio', 'steps/audioOST', 'steps/audioTST', 'steps/chooseCard', 'steps/finished', 'steps/finished', 0]);
});

test('on an iPhone the home screen offers the courses', async () => {
  const page = await openApp({ development: true, phone: 'ios', size: 'wide' });
  await page.locator('.btn-change-app-flag:visible').click();
  expect(await page.locator('#change-lang-to-learn').inputValue()).toBe('es');
  await page.keyboard.press('Escape');
  await tap(page, '#sideitem_search', 'search');
  // Counted without `:visible`, since the button must be gone from the page and not just hidden.
  expect(await page.locator('.btn-change-app-flag').count()).toBe(0);
});
