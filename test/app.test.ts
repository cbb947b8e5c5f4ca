/*
 * Opens the app in a real browser and checks how it first looks and what its content security
 * policy lets through. The first test puts one body through four ways of serving the app. In the
 * second the page itself tries forbidden things, and the refusals it hears about are held against
 * the requests that got out.
 */
import { expect, test } from 'vitest';
import { type Options, openApp } from './app';

test.each<[string, Options, string]>([
  ['development server', { development: true, language: 'en', dark: false }, 'Home'],
  ['simulated phone in development', { development: true, phone: 'android', language: 'fr', dark: false }, 'Accueil'],
  ['simulated phone', { phone: 'ios', language: 'en', dark: true }, 'Home'],
  ['web build', { language: 'fr', dark: true }, 'Accueil'],
])("the %s shows the app in the browser's language, by day or by night", async (_, options, home) => {
  const page = await openApp(options);
  await page.locator('.panel.active > *').first().waitFor();
  await page.locator('footer').getByText(home).waitFor();
  // Runs inside the page, so it can use nothing from this test's scope. The computed colour scheme
  // tells what the styles made of the option.
  const look = () => [document.documentElement.lang, getComputedStyle(document.documentElement).colorScheme];
  expect(await page.evaluate(look)).toEqual([options.language, options.dark ? 'dark' : 'light']);
});

test('the web build runs no foreign code and speaks to no foreign host, but shows pictures from anywhere', async () => {
  const page = await openApp({ expectedErrors: /Content Security Policy/i });
  await page.locator('#mainFooter a').first().waitFor();
  const reached: string[] = [];
  // Plays the foreign host. A request that the policy refuses does not get this far, so the list
  // holds just what was let out.
  await page.route('https://elsewhere.example/*', (route) => {
    reached.push(new URL(route.request().url()).pathname);
    return route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg"/>' });
  });
  // As a file of the app itself, since what a test evaluates is above the policy.
  const attempts = `
    window.refused = [];
    document.addEventListener('securitypolicyviolation', (event) => refused.push(event.effectiveDirective + ' ' + event.blockedURI.slice(0, 5)));
    const add = (tag, fields) => document.body.append(Object.assign(document.createElement(tag), fields));
    add('script', { textContent: 'window.hasRun = true' });
    add('script', { src: 'https://elsewhere.example/script' });
    add('iframe', { src: 'https://elsewhere.example/frame' });
    add('img', { src: 'https://elsewhere.example/picture' });
    fetch('https://elsewhere.example/request').catch(() => {});
    try { eval('window.hasRun = true') } catch {}`;
  await page.route('**/attempts.js', (route) => route.fulfill({ contentType: 'text/javascript', body: attempts }));
  await page.evaluate(() => document.head.append(Object.assign(document.createElement('script'), { src: '/attempts.js' })));

  // Refusals come in no fixed order and perhaps after the first look, hence the sorting and the
  // polling. The first five characters of what was blocked are kept: 'inline' becomes 'inlin', an
  // https address 'https'.
  await expect
    .poll(() => page.evaluate('window.refused?.toSorted()'))
    .toEqual(['connect-src https', 'frame-src https', 'script-src eval', 'script-src-elem https', 'script-src-elem inlin']);
  await expect.poll(() => reached).toEqual(['/picture']);
  expect(await page.evaluate('window.hasRun')).toBeUndefined();
});
