import { readdirSync } from 'node:fs';
import type { Page } from 'playwright';

const families = readdirSync('app/routers/handlers').flatMap((file) => /^(?!home)(\w+)\.ts$/.exec(file)?.[1] ?? []);

/**
 * Takes the network away from a device, once the build has fetched all its screens in the background.
 * One that is cut off on its way would stay missing for as long as the page lives.
 */
export async function goOffline(page: Page): Promise<void> {
  const chunks = families.map((family) => `link[rel=modulepreload][href*="assets/${family}-"]`);
  for (const chunk of chunks) await page.locator(chunk).first().waitFor({ state: 'attached' });
  await page.evaluate(`Promise.all([...document.querySelectorAll('${chunks}')].map(({ href }) => import(href))).then(() => {})`);
  await page.waitForFunction(() => [...document.querySelectorAll<HTMLLinkElement>('head [rel=stylesheet]')].every(({ sheet }) => sheet));
  await page.context().setOffline(true);
}
