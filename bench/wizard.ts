/*
 * Starts the built app once and opens two addresses in turn, fifteen times each: the wizard, until
 * its next button is there, and home, until it is usable. The median of the paired ratios is the
 * result.
 */
import { chromium } from 'playwright';
import { findBrowser } from '../scripts/browser.mjs';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { USABLE_HOME } from './largeCourse';
import { openUntil } from './openUntil.mjs';
import { ratio } from './ratio.mjs';

/** A newcomer waits hardly longer for the wizard than for home. */
export async function measure() {
  const app = await startBuiltApp();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  try {
    // Wizard and home alternate within each pair, so a slow spell of the machine weighs on both.
    const times = await ratio(
      15,
      async () => (await openUntil(browser, `${app.address}#startwizard/after/0`, '.panel.active .btn-next-wizard-step')).ms,
      async () => (await openUntil(browser, app.address, USABLE_HOME)).ms,
    );
    return [{ name: "the wizard's first page, new browser", value: times, unit: '× the first usable home screen', limit: 1.2 }];
  } finally {
    await browser.close();
    await app.stop();
  }
}
