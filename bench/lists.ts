import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { findBrowser } from '../scripts/browser.mjs';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { prepareSite } from './largeCourse';

/** The category browser and the search on a course of 10,000 cards, from the request to the laid-out rows. */
export async function measure() {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  await prepareSite(join(folder, 'dist'), ['lists']);
  const { address, stop } = await startBuiltApp(folder);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, locale: 'en' });
    page.on('pageerror', (error) => console.error(error));
    await page.goto(`${address}lists.html`);
    const ratios: Record<string, number> = JSON.parse(await page.locator('output').innerText({ timeout: 120_000 }));
    return Object.entries(ratios).map(([name, value]) => ({ name, value, unit: '× bare statements and markup', limit: 2 }));
  } finally {
    await browser.close();
    await stop();
    await rm(folder, { recursive: true });
  }
}
