import { execSync } from 'node:child_process';
import { afterAll, expect, inject, test } from 'vitest';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { type Options, openApp } from './app';

execSync('npm run build');
const built = await startBuiltApp();
afterAll(built.stop);

test.each<[string, string, Options, string]>([
  ['development server', inject('address'), { language: 'en', dark: false }, 'Home'],
  ['simulated phone', inject('address'), { phone: 'ios', language: 'en', dark: true }, 'Home'],
  ['web build', built.address, { language: 'fr', dark: true }, 'Accueil'],
])("the %s shows the app in the browser's language, by day or by night", async (_, address, options, home) => {
  const page = await openApp({ address, ...options });
  await page.locator('.panel.active > *').first().waitFor();
  await page.locator('footer').getByText(home).waitFor();
  const look = () => [document.documentElement.lang, getComputedStyle(document.documentElement).colorScheme];
  expect(await page.evaluate(look)).toEqual([options.language, options.dark ? 'dark' : 'light']);
});
