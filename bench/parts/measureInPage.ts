/*
 * Prepares a copy of the site with the named page in a fresh temporary folder, serves it with the
 * built server and opens it in Chromium. The page does the measuring; this side parses the JSON in
 * its output element.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { findBrowser } from '../../scripts/browser.mjs';
import { startBuiltApp } from '../../scripts/builtApp.mjs';
import { prepareSite } from '../largeCourse';

/** Opens a page of `pages/` on the course of 10,000 cards, and answers the figures that it prints, by name. */
export async function measureInPage(name: string): Promise<Record<string, number>> {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  await prepareSite(join(folder, 'dist'), [name]);
  const { address, stop } = await startBuiltApp(folder);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, locale: 'en' });
    page.on('pageerror', (error) => console.error(error));
    await page.goto(`${address}${name}.html`);
    // Playwright waits up to two minutes for the output element to exist, so the page must add it
    // only together with its finished JSON.
    return JSON.parse(await page.locator('output').innerText({ timeout: 120_000 }));
  } finally {
    await browser.close();
    await stop();
    await rm(folder, { recursive: true });
  }
}
