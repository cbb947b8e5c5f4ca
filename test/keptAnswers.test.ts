import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { type Options, openApp } from './app';
import { Learner } from './Learner';

// The promise of the database, tried on the running app: what the learner did is kept, or the learner is told.

const STACK = '#learn/stack';
const rows = (page: Page) => page.locator('.learning-stack-lst .row');
const firstWord = (page: Page) => rows(page).first().locator('h2').innerText();

/** Answers the word that is not to be offered again. The screen shows it only when it is stored. */
async function setAside(page: Page): Promise<string> {
  const word = await firstWord(page);
  await new Learner(page).arrivesAt('learningStack');
  await rows(page).first().click();
  await rows(page).first().getByText('Set aside').waitFor();
  return word;
}

/** For a page whose failures are meant, and logged. */
async function reloadWith(page: Page, change: () => void): Promise<void> {
  page.removeAllListeners('console');
  await page.addInitScript(change);
  await page.reload();
}

test.each<[string, Options]>([
  ['a browser', {}],
  ['an Android phone', { phone: 'android' }],
  ['an iPhone', { phone: 'ios' }],
])('in %s a change is there after a reload that follows at once', async (_, options) => {
  const page = await openApp({ ...options, path: STACK });
  const word = await setAside(page);
  await page.reload();
  expect(await firstWord(page)).not.toBe(word);
});

test('a second tab asks before it takes over, and the first one can take it all back', async () => {
  const first = await openApp({ path: STACK });
  const words = [await setAside(first)];
  const second = await first.context().newPage();
  await second.goto(first.url());
  await second.getByRole('button', { name: 'Go on here' }).click();
  words.push(await setAside(second));

  await first.getByRole('button', { name: 'Go on here' }).click();
  await second.getByText('The app is open in another tab.').waitFor();
  await first.reload();
  expect(new Set([...words, await firstWord(first)]).size).toBe(3);
});

test('a browser that lets the app store nothing says so, and the learner can go on', async () => {
  const page = await openApp({ path: STACK });
  await reloadWith(page, () => {
    indexedDB.open = () => {
      throw new DOMException('Denied', 'SecurityError');
    };
  });
  await page.getByRole('dialog').getByText('forgotten when you close this page').waitFor();
  await page.keyboard.press('Escape');
  await setAside(page);
});

test('a browser without room says so, and the learner can go on', async () => {
  const page = await openApp({ path: STACK });
  await rows(page).first().waitFor();
  page.removeAllListeners('console').removeAllListeners('pageerror');
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('No room', 'QuotaExceededError');
    };
  });
  await page.getByText('Too easy or too hard?').click();
  await page.getByRole('dialog').getByText('no space left').waitFor();
  await page.keyboard.press('Escape');
  await setAside(page);
});

test('a course that arrives damaged is told, and costs no progress', async () => {
  const page = await openApp({ path: STACK });
  const word = await setAside(page);
  await page.route('**/zorv_content_*', (route) => route.fulfill({ body: '{"cards":[' }), { times: 1 });
  await reloadWith(page, () => {});
  await page.getByRole('button', { name: 'Retry now' }).click();
  expect(await firstWord(page)).not.toBe(word);
});

test("in the companion site's frame no row stays in the browser", async () => {
  const page = await openApp({ path: STACK });
  await reloadWith(page, () => {
    globalThis.isWeb = true;
  });
  const word = await setAside(page);
  await page.reload();
  expect(await firstWord(page)).toBe(word);
});
