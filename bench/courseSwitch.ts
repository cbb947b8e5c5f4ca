/*
 * Compares the time of a course switch with that of a first start, on a temporary copy of the
 * build that holds two large generated courses. Each timed switch has its own browser context, so
 * nothing stored by an earlier one speeds it up. Before switching, it also notes which files of
 * the French course the start has already loaded.
 */
import { cp, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium, type Page } from 'playwright';
import { findBrowser } from '../scripts/browser.mjs';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { generateCourse } from '../scripts/course/generate.mjs';
import { openUntil } from './openUntil.mjs';
import { ratio } from './ratio.mjs';

/**
 * Both sides of the ratio wait for this same link, and it counts only once it has its `href`.
 */
const USABLE_HOME = '#index.active a.btn-main[href]';

/** A switch to a course of 10,000 cards, against a first start with such a course. Both courses of this site are that large. */
export async function measure() {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  await prepareSite(join(folder, 'dist'));
  const { address, stop } = await startBuiltApp(folder);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  // Shared by the runs: a file that several starts fetch counts once.
  const fetched = new Set<string>();
  try {
    const times = await ratio(
      9,
      () => timeSwitch(browser, address, fetched),
      async () => (await openUntil(browser, address, USABLE_HOME)).ms,
    );
    return [
      { name: 'switch to a course of 10,000 cards', value: times, unit: '× a first start with it', limit: 2 },
      { name: 'of the second course, a start fetches', value: fetched.size, unit: 'files', limit: 0 },
    ];
  } finally {
    // The browser and the server let go of the folder before it is removed.
    await browser.close();
    await stop();
    await rm(folder, { recursive: true });
  }
}

async function prepareSite(site: string): Promise<void> {
  await cp('dist', site, { recursive: true });
  const spanish = JSON.stringify(generateCourse({ cards: 10_000 }));
  await writeFile(join(site, 'data/content/es/zorv_content_en_es.json'), spanish);
  // The French course is the Spanish one with its keys renamed: `"es":` becomes `"fr":` and
  // `"txt_es":` becomes `"txt_fr":`. The colon in the pattern spares a plain value "es".
  await writeFile(join(site, 'data/content/fr/zorv_content_en_fr.json'), spanish.replace(/"(txt_)?es":/g, '"$1fr":'));
}

/** In an iPhone's browser, which has the flag and reads the course from the build. */
async function timeSwitch(browser: Browser, address: string, fetched: Set<string>): Promise<number> {
  const userAgent = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15 Version/18.0 Mobile/15E148 Safari/604.1';
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'en', userAgent });
  try {
    const page = await context.newPage();
    // Noted before the switch, which has good reason to load French files.
    await openAndNote(page, address, fetched);
    await page.locator('#defaultHeader .btn-change-app-flag').click();
    await page.getByRole('combobox').selectOption('fr');
    // The clock runs inside the page, so Playwright's own round trips are not measured.
    return await page.evaluate(async (usable) => {
      const start = performance.now();
      document.querySelector<HTMLElement>('#dialogbox .btn-ok')!.click();
      // The home of the course being left can match `usable` too, so the body's class must show
      // the new language and the busy layer must be hidden.
      const isThere = () => document.querySelector('body.fr #busy[hidden]') && document.querySelector(usable);
      while (!isThere()) await new Promise(requestAnimationFrame);
      // The check runs before its frame is painted. One more frame puts that painting into the
      // time.
      await new Promise(requestAnimationFrame);
      return performance.now() - start;
    }, USABLE_HOME);
  } finally {
    await context.close();
  }
}

async function openAndNote(page: Page, address: string, fetched: Set<string>): Promise<void> {
  await page.goto(address);
  await page.locator(USABLE_HOME).waitFor();
  const names = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  // Matches a folder `/fr/` or a name such as `zorv_content_en_fr.json`.
  for (const name of names) if (/\/fr\/|[-_]fr\.\w+/.test(name)) fetched.add(name);
}
