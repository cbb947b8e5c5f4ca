import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { runnerImport } from 'vite';
import { findBrowser } from './browser.mjs';

// Makes README's picture: a few screens of a fresh build, side by side.

/**
 * @import { Browser, Page } from 'playwright'
 * @typedef {{ route: string, ready: string, act?: (page: Page) => Promise<void>, isDark?: boolean }} Screen
 */

const PICTURE = 'docs/screens.png';
const PHONE = { width: 360, height: 720 };
const progress = { known: 148, due: 12, mature: 61, days: 34 };

/** @param {Page} page */
const onShow = (page) => page.locator('.panel.active:not(.animation-active)');

/** @param {Page} page */
async function turnCard(page) {
  await onShow(page).getByRole('button', { name: 'Flip the card' }).click();
  await page.locator('.flashcard-actions > .back:not([inert])').waitFor();
}

/** @type {Screen[]} `ready` is what a screen draws last. */
const screens = [
  { route: 'index', ready: '.btn-main' },
  { route: 'explore', ready: 'img' },
  { route: 'learn/review', ready: '.flashcard-actions > .front:not([inert])', act: turnCard, isDark: true },
  { route: 'dialog/dialog_190101/chooseCard', ready: '[data-index="3"]' },
  { route: 'progress', ready: '.progress-message p:not(.dots)' },
];

/** @param {Browser} browser @param {string} address @param {Screen} screen */
async function photograph(browser, address, { route, ready, act, isDark }) {
  const colorScheme = isDark ? 'dark' : 'light';
  const device = await browser.newContext({ viewport: PHONE, deviceScaleFactor: 2, colorScheme, locale: 'en', reducedMotion: 'reduce' });
  await device.addInitScript(() => {
    localStorage['ZORV.TUTORIAL.activated'] = 'false';
    localStorage['taking-screenshots'] = 'true';
  });
  const app = new URL(`phone.html?phone=android#${route}`, address);
  await prepareDevice(device, app, { progress });
  const page = await device.newPage();
  await page.goto(app.href);
  await onShow(page).locator(ready).first().waitFor();
  await act?.(page);
  await page.mouse.move(0, 0);
  await page.waitForLoadState('networkidle');
  await page.evaluate(() => document.fonts.ready);
  return page.screenshot({ animations: 'disabled' }).finally(() => device.close());
}

/**
 * On no background, so that it suits a light page and a dark one.
 * @param {Browser} browser @param {Buffer[]} photos
 */
async function putSideBySide(browser, photos) {
  const page = await browser.newPage();
  await page.setContent(`
    <style>
      main { display: flex; gap: 28px; width: max-content; padding: 8px }
      img { width: ${PHONE.width}px; border: 6px solid #3b3852; border-radius: 34px }
    </style>
    <main>${photos.map((photo) => `<img src="data:image/png;base64,${photo.toString('base64')}">`).join('')}</main>`);
  await page.locator('main').screenshot({ path: PICTURE, omitBackground: true });
}

// The roads' build has the simulated phone, and can give a learner a past.
const { buildSite, serveSite } = (await runnerImport('./test/site.ts')).module;
const { prepareDevice } = (await runnerImport('./test/prepareDevice.ts')).module;

const browser = await chromium.launch({ executablePath: findBrowser() });
const site = await mkdtemp(join(tmpdir(), 'screens-'));
let server;
try {
  await buildSite(site);
  server = await serveSite(site);
  const photos = [];
  for (const screen of screens) photos.push(await photograph(browser, server.address, screen));
  await putSideBySide(browser, photos);
  console.log(`Made ${PICTURE}.`);
} finally {
  await Promise.all([browser.close(), server?.stop()]);
  await rm(site, { recursive: true, force: true });
}
