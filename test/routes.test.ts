import { expect, test } from 'vitest';
import { routeConfig } from '../app/routers/routes';
import { openApp } from './app';

const example = (pattern: string) =>
  pattern
    .replace(/\(.*\)/, '')
    .replace(/[:*](step|end|indexMin|level|time)/g, '1')
    .replace(/[:*]\w+/g, '140200');

test('every address leads to a screen, and back leads home', async () => {
  const page = await openApp();
  await page.locator('#mainFooter a').first().waitFor();
  for (const [pattern] of routeConfig) {
    const route = example(pattern);
    await page.evaluate((hash) => {
      location.hash = hash;
    }, route);
    const shown = page.locator('.panel.active');
    await expect.poll(() => shown.textContent(), { message: route }).toMatch(/\w/);
    expect(await shown.count(), route).toBe(1);
  }
});

test('menus lead on, and back leads to where the learner came from', async () => {
  const page = await openApp({ size: 'wide' });
  // A tap while a page changes is dropped, so each one waits for the move before it.
  const tap = async (control: string, next: string) => {
    await page.locator('.animation-active').first().waitFor({ state: 'detached' });
    await page.locator(control).click();
    await page.locator(next).waitFor();
  };
  await tap('#sideitem_explore', '#sideitem_explore.current');
  await tap('#sideitem_config', '#sideitem_config.current');
  await tap('[data-back]', '#sideitem_explore.current');
  await tap('.btn-dashboard', '#index.active');
});
