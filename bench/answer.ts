import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright';
import { findBrowser } from '../scripts/browser.mjs';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { generateCourse } from '../scripts/course/generate.mjs';
import { median } from './ratio.mjs';

const CARDS = 15;
const WEEK_MS = 7 * 86_400_000;

/** In the built app, with its animations and sounds: new cards are judged, and reviewed a week later. */
export async function measure() {
  const app = await startBuiltApp();
  // On the disk: a private window has its store in memory.
  const profile = await mkdtemp(join(tmpdir(), 'bench-'));
  const phone = { viewport: { width: 390, height: 844 }, locale: 'en', hasTouch: true };
  const browser = await chromium.launchPersistentContext(profile, { executablePath: findBrowser(), ...phone });
  try {
    const page = await browser.newPage();
    await page.route(/zorv_content_/, (route) => route.fulfill({ json: generateCourse({ cards: 10_000 }) }));
    await page.addInitScript(watchAnswers);
    await openEvaluation(page, app.address);
    const first = await answerAll(page);
    await openReview(page);
    const times = [...first, ...(await answerAll(page))];
    return [{ name: 'an answer, from tap to stored (median)', value: median(times), unit: 'ms', limit: 10 }];
  } finally {
    await browser.close();
    await app.stop();
    await rm(profile, { recursive: true });
  }
}

async function openEvaluation(page: Page, address: string): Promise<void> {
  await page.goto(`${address}#learn/stack`);
  const rows = page.locator('.learning-stack-lst .row');
  for (let shown = 5; shown < CARDS; shown += 5) {
    await rows.nth(shown - 1).waitFor();
    await page.locator('#learningStack .actions button').tap();
  }
  await rows.nth(CARDS - 1).waitFor();
  await page.goto(`${address}#learn/evaluation/none`);
}

async function openReview(page: Page): Promise<void> {
  await page.locator('#learn.active .actions').waitFor();
  // Playwright's own clock would take the place of the stopwatch too.
  await page.addInitScript((laterMs) => {
    const now = Date.now;
    Date.now = () => now() + laterMs;
  }, WEEK_MS);
  await page.evaluate(() => history.replaceState(null, '', '#learn/review'));
  await page.reload();
}

/** "Hard" is the one passing answer that never asks a question. */
async function answerAll(page: Page): Promise<number[]> {
  const times = [];
  while (times.length < CARDS) {
    await page.locator('.btn-returncard').tap();
    const hard = page.locator('.back:not([inert]) [data-answer="hard"]');
    await hard.waitFor();
    const { x, y, width, height } = (await hard.boundingBox())!;
    // The learner reads the answer first. No pause is like another, so that taps fall anywhere between two frames.
    await page.waitForTimeout(400 + times.length);
    const report = page.waitForEvent('console', (message) => message.text().startsWith('stored '));
    await page.touchscreen.tap(x + width / 2, y + height / 2);
    times.push(Number((await report).text().slice('stored '.length)));
  }
  return times;
}

/** Runs in the page. The time is that from the click's arrival until the browser has completed the write of the card's progress. */
function watchAnswers(): void {
  let tapMs = 0;
  addEventListener('click', () => (tapMs = performance.now()), { capture: true });
  const { put } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.put = function (value, key) {
    const report = () => console.log(`stored ${performance.now() - tapMs}`);
    if (value?.name === 'card_stat') this.transaction.addEventListener('complete', report);
    return put.call(this, value, key);
  };
}
