import { readdir, readFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { expect, inject, test } from 'vitest';
import { openApp, startServer } from './app';
import { goOffline } from './goOffline';

const ABOUT = '#page/140100';
const CONTACT = '#page.active:not(.animation-active) .btn-contact:text-is("Contact")';

async function openBeside(page: Page, control: string): Promise<Page> {
  const [site] = await Promise.all([page.context().waitForEvent('page'), page.locator(control).click()]);
  await site.locator('h1').waitFor();
  return site;
}

const asked = (page: Page, method: string) =>
  page.evaluate((name) => window.phone.calls.filter(({ method }) => method === name).map(({ options }) => (options as any)?.url), method);

/** The place on the help site that the phone was asked to show, and the record behind it. */
async function openedOnPhone(page: Page): Promise<[string, object]> {
  await expect.poll(() => asked(page, 'openInWebView')).toHaveLength(1);
  const [, place, record] = /\/api\/messages\/(.*?)(%7B.*)/.exec((await asked(page, 'openInWebView'))[0])!;
  return [place!, JSON.parse(decodeURI(record!))];
}

test('a request from the side menu lies in the data folder, also after a first try that failed', async () => {
  const { address, dataFolder } = await startServer();
  const page = await openApp({ address, size: 'wide', language: 'fr', progress: { known: 7 } });
  const site = await openBeside(page, '#sideitem_faq');
  expect(site.url()).toContain('/api/messages//#web/fr/%7B');
  await site.getByLabel('Ton adresse e-mail').fill('ana@school.example');
  await site.getByLabel('Ton message').fill('¿100 % seguro?');

  await goOffline(page);
  await site.getByRole('button', { name: 'Envoyer' }).click();
  await site.getByRole('alert').getByText('n’a pas pu être envoyé').waitFor();
  await site.context().setOffline(false);
  await site.getByRole('button', { name: 'Envoyer' }).click();
  await site.getByText('Merci').waitFor();

  const [day] = await readdir(`${dataFolder}/help-requests`);
  const { record, ...request } = JSON.parse(await readFile(`${dataFolder}/help-requests/${day}/1.json`, 'utf8'));
  expect(request).toMatchObject({ email: 'ana@school.example', message: '¿100 % seguro?' });
  expect(record).toMatchObject({ original: 'es', lng: 'fr', zorv_nbCardKnown: 7 });
  expect(record).not.toHaveProperty('device_name');

  await Promise.all([site.waitForEvent('close'), site.getByRole('link', { name: 'Fermer' }).click({ noWaitAfter: true })]);
});

test('the site shows what its address says as plain text', async () => {
  const hostile = '</textarea><img src=x> 100%';
  const record = encodeURI(JSON.stringify({ [hostile]: hostile, message: encodeURIComponent(hostile) }));
  const site = await openApp({ path: `api/messages/#web/xx/category/5/entry/contactForm/${record}` });
  expect(await site.getByLabel('Your message').inputValue()).toBe(hostile);
  expect(await site.locator('#record pre').textContent()).toBe(`${hostile}: ${hostile}`);
});

test("a page's button opens the form, and offline says why not", async () => {
  const page = await openApp({ path: ABOUT });
  const site = await openBeside(page, CONTACT);
  expect(await site.locator('h2').first().textContent()).toBe('Write to us');

  await goOffline(page);
  await page.locator(CONTACT).click();
  await page.getByRole('dialog').getByText('requires an internet connection').waitFor();
  expect(page.context().pages()).toHaveLength(2);
});

test("Contact under More opens the site's home", async () => {
  const page = await openApp({ phone: 'ios', path: '#dashboard' });
  await page.locator('#dashboard.active:not(.animation-active)').getByRole('button', { name: 'Contact' }).click();
  expect(await openedOnPhone(page)).toEqual(['/#ios/en/', expect.objectContaining({ device_platform: 'ios' })]);
});

test.each([
  ['https://help.example/closeFaq', 1, []],
  ['https://play.google.com/store/apps', 1, ['https://play.google.com/store/apps']],
  ['https://play.google.com.example/', 0, []],
])('on a phone the site goes on to %s', async (url, closings, outside) => {
  const page = await openApp({ phone: 'android', path: ABOUT });
  await page.locator(CONTACT).click();
  const [place, record] = await openedOnPhone(page);
  expect(place).toBe('#android/en/category/5/entry/contactForm/');
  expect(record).toMatchObject({ device_platform: 'android', device_name: 'Pixel 9', device_uuid: 'simulated-phone' });
  expect(record).not.toHaveProperty('zorv_nbCardKnown');

  await page.evaluate((url) => {
    window.open = () => null;
    window.phone.calls.length = 0;
    window.phone.emit('InAppBrowser', 'browserPageNavigationCompleted', { url });
  }, url);
  await expect.poll(async () => [(await asked(page, 'close')).length, await asked(page, 'openUrl')]).toEqual([closings, outside]);
});

test.each([
  ['android', '**/string_*', 'here', '#android/en/category/4/entry/81/', 'Check that your device has some free space'],
  ['ios', '**/zorv_content_*', 'Contact us', '#ios/en/category/5/entry/contactForm/', 'Your message'],
] as const)('a start that fails on %s without %s has a way to help', async (phone, files, link, expected, shown) => {
  const before = (page: Page) => page.route(files, (route) => route.fulfill({ status: 404 }));
  const page = await openApp({ phone, before, expectedErrors: /./ });
  await page.locator('#startFailure').getByRole('link', { name: link }).click();
  const [place] = await openedOnPhone(page);
  expect(place).toBe(expected);
  await page.goto(`${inject('address')}api/messages/${place}`);
  await page.getByText(shown).first().waitFor();
});
