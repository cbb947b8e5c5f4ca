import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { chromium } from 'playwright';
import { findBrowser } from '../scripts/browser.mjs';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { openUntil } from './openUntil.mjs';
import { ratio } from './ratio.mjs';

/** The built app in a browser that does not know it yet, against a page with nothing but a line. */
export async function measure() {
  const app = await startBuiltApp();
  const empty = createServer((_, response) => response.setHeader('Content-Type', 'text/html').end('<!doctype html><p>Hello'));
  await once(empty.listen(), 'listening');
  const emptyAddress = `http://localhost:${(empty.address() as AddressInfo).port}/`;
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const openFirst = () => openUntil(browser, app.address, '.panel.active > *');
  try {
    const { codeBytes } = await openFirst();
    const times = await ratio(
      21,
      async () => (await openFirst()).ms,
      async () => (await openUntil(browser, emptyAddress, 'p')).ms,
    );
    return [
      { name: 'first drawn page', value: times, unit: '× an empty page', limit: 7 },
      { name: 'our code before it, compressed', value: codeBytes / 1000, unit: 'kB', limit: 150 },
    ];
  } finally {
    await browser.close();
    empty.close();
    await app.stop();
  }
}
