import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { type Options, openApp } from './app';

/** Opens the app, and notes what its app object hears from then on. */
async function listenToApp(options: Options) {
  const page = await openApp({ ...options, development: true });
  await page.locator('.panel.active > *').first().waitFor();
  // As a text, since the test runner would take the import for its own.
  await page.evaluate(`import('/app/utils/base/ZORV.ts').then(({ ZORV }) => {
    window.heard = [];
    for (const event of ['app-paused', 'app-resumed', 'showKeyboard', 'hideKeyboard'])
      ZORV.on(event, (payload) => heard.push([event, payload].join(' ').trim()));
  })`);
  return page;
}

const leaveAndComeBack = (page: Page) =>
  page.evaluate(() => {
    for (const hidden of [true, false]) {
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }
  });

const visitTextField = (page: Page) =>
  page.evaluate(() => {
    const field = document.body.appendChild(document.createElement('input'));
    field.focus();
    field.blur();
  });

const pauseAndResume = ['app-paused', 'app-resumed'];

test.each<[string, Options, string[]]>([
  ['a browser', {}, pauseAndResume],
  ['an Android phone', { phone: 'android' }, [...pauseAndResume, 'showKeyboard 300', 'hideKeyboard']],
  ['an iPhone', { phone: 'ios' }, [...pauseAndResume, 'showKeyboard 300', 'hideKeyboard']],
  ['a phone without the keyboard plugin', { phone: 'ios', path: '?without=Keyboard' }, pauseAndResume],
])('what happens to the app on %s reaches it once', async (_, options, events) => {
  const page = await listenToApp(options);
  await leaveAndComeBack(page);
  await visitTextField(page);
  expect(await page.evaluate('heard')).toEqual(events);
});
