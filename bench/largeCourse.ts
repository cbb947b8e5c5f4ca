import { cp, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { build } from 'vite';
import { findBrowser } from '../scripts/browser.mjs';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { generateCourse } from '../scripts/course/generate.mjs';
import { openUntil } from './openUntil.mjs';
import { median, ratio } from './ratio.mjs';

/** Home offers its next step once the course is open and the counts are read. */
export const USABLE_HOME = '#index.active a.btn-main[href]';

/** The built app with a course of 10,000 cards, in a real browser that does not know it yet. */
export async function measure() {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  await prepareSite(join(folder, 'dist'), ['bare', 'answers']);
  const { address, stop } = await startBuiltApp(folder);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  try {
    const home = await ratio(
      15,
      async () => (await openUntil(browser, address, USABLE_HOME)).ms,
      async () => (await openUntil(browser, `${address}bare.html`, 'p')).ms,
    );
    return [
      { name: 'first usable home screen, 10,000 cards', value: home, unit: '× engine and import alone', limit: 2 },
      { name: "one answer stored, the browser's store included", value: await timeAnswers(folder, address), unit: 'ms', limit: 10 },
    ];
  } finally {
    await browser.close();
    await stop();
    await rm(folder, { recursive: true });
  }
}

/** A copy of the web build with the large course, and these pages of `pages/` beside the app's own. */
export async function prepareSite(site: string, pages: string[]): Promise<void> {
  await cp('dist', site, { recursive: true });
  await writeFile(join(site, 'data/content/es/zorv_content_en_es.json'), JSON.stringify(generateCourse({ cards: 10_000 })));
  // One by one, so that they share no file.
  for (const page of pages) {
    const options = { outDir: site, emptyOutDir: false, rolldownOptions: { input: `bench/pages/${page}.html` } };
    // The benchmarks run inside a development server, whose builds would take the slower versions of the libraries.
    const resolve = { conditions: ['module', 'browser', 'production'] };
    await build({ configFile: false, resolve, root: 'bench/pages', logLevel: 'error', build: options });
  }
}

/** In a profile on the disk: the other browser's windows are private ones, whose store lies in memory. */
async function timeAnswers(folder: string, address: string): Promise<number> {
  const context = await chromium.launchPersistentContext(join(folder, 'profile'), { executablePath: findBrowser(), locale: 'en' });
  try {
    const page = await context.newPage();
    await page.goto(`${address}answers.html`);
    return median(JSON.parse(await page.locator('p').innerText({ timeout: 120_000 })));
  } finally {
    await context.close();
  }
}
