/*
 * Runs axe on the app's screens and expects no violation. The addresses are dealt out to three
 * devices that walk at the same time, each with its own page. Faults are gathered as text and
 * compared at the end, so one run names them all.
 */
import axe from 'axe-core';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { findRoute } from '../app/routers/routes';
import { type Options, openApp } from './app';
import { addressesOf, beginSession, openScreen } from './everyScreen';

/** They share the addresses out, and walk side by side. */
const devices: Options[] = [{ dark: true }, { size: 'wide' }, { language: 'fr' }];

async function findFaults(page: Page): Promise<string[]> {
  const violations = await page.evaluate<axe.Result[]>(`axe.run({ resultTypes: ['violations'] }).then((found) => found.violations)`);
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
}

async function walk(device: Options, addresses: string[]): Promise<string[]> {
  const page = await openApp({
    ...device,
    progress: { known: 20, due: 5, days: 10 },
    before: (page) => page.emulateMedia({ reducedMotion: 'reduce' }),
    expectedErrors: /gone\.html/,
  });
  await page.locator('#index .btn-main').waitFor();
  // The script lives in the page as long as the document does, so the screens have to be opened
  // without a full load.
  await page.evaluate(axe.source);
  const faults = [];
  for (const address of addresses) {
    if (findRoute(address)?.family === 'flashcard') await beginSession(page);
    await openScreen(page, address);
    for (const fault of await findFaults(page)) faults.push(`#${address} ${fault}`);
  }
  return faults;
}

test('axe finds no fault on the screen of any route', { timeout: 240_000 }, async () => {
  // An address caught by another pattern would test the wrong screen, so each is checked first.
  for (const [pattern, addresses] of Object.entries(addressesOf))
    for (const address of addresses) expect(findRoute(address)?.pattern, address).toBe(pattern);

  const all = Object.values(addressesOf).flat();
  // With three devices, device 0 takes the addresses 0, 3, 6 and so on, and each address is
  // visited once.
  const shareOf = (device: number) => all.filter((_, index) => index % devices.length === device);
  const faults = await Promise.all(devices.map((device, index) => walk(device, shareOf(index))));
  expect(faults.flat()).toEqual([]);
});
