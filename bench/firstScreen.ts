import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type Browser, chromium } from 'playwright';
import { findBrowser } from '../scripts/browser.mjs';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { ratio } from './ratio.mjs';

/** The built app in a browser that does not know it yet, against a page with nothing but a line. */
export async function measure() {
  const app = await startBuiltApp();
  const empty = createServer((_, response) => response.setHeader('Content-Type', 'text/html').end('<!doctype html><p>Hello'));
  await once(empty.listen(), 'listening');
  const emptyAddress = `http://localhost:${(empty.address() as AddressInfo).port}/`;
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const openFirst = () => open(browser, app.address, '.panel.active > *');
  try {
    const { codeBytes } = await openFirst();
    const times = await ratio(
      21,
      async () => (await openFirst()).ms,
      async () => (await open(browser, emptyAddress, 'p')).ms,
    );
    return [
      { name: 'first drawn page', value: times, unit: '× an empty page', limit: 6 },
      { name: 'our code before it, compressed', value: codeBytes / 1000, unit: 'kB', limit: 250 },
    ];
  } finally {
    await browser.close();
    empty.close();
    app.stop();
  }
}

type Drawn = { ms: number; codeBytes: number };

/** Milliseconds until the page draws what the selector names, and the size of all scripts and sheets that came until then. */
async function open(browser: Browser, address: string, selector: string): Promise<Drawn> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  try {
    const page = await context.newPage();
    await page.addInitScript(watch, selector);
    const report = page.waitForEvent('console', (message) => message.text().startsWith('drawn '));
    await page.goto(address);
    return JSON.parse((await report).text().slice('drawn '.length));
  } finally {
    await context.close();
  }
}

/** Runs in the page, from its first moment on. */
async function watch(selector: string): Promise<void> {
  const nextFrame = () => new Promise(requestAnimationFrame);
  while (!document.querySelector(selector)) await nextFrame();
  await nextFrame();
  const ms = performance.now();
  const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
  // The database engine is not ours.
  const code = files.filter(({ name }) => /\.(js|css)$/.test(name) && !/\/sql-wasm/.test(name));
  const codeBytes = code.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
  console.log(`drawn ${JSON.stringify({ ms, codeBytes })}`);
}
