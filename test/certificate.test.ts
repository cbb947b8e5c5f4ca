import type { Page } from 'playwright';
import { expect, inject, test } from 'vitest';
import { answer } from './answer';
import type { Options } from './app';
import { Learner } from './Learner';
import { mailTo } from './mailbox';
import { readPdf } from './readPdf';
import { CERTIFICATE_PAGE, nameCertificate, pdfTextAt, previewCertificate } from './steps';

const NAME = 'Zoë & <Łukasz>';
const SEND = 'Send Certificate By Email';

const showsPdfInPage = (value: boolean) => (page: Page) =>
  page.addInitScript(`Object.defineProperty(navigator, 'pdfViewerEnabled', { value: ${value} })`);

async function openWithName(options: Options): Promise<Learner> {
  const learner = await Learner.open({ path: `#${CERTIFICATE_PAGE}`, before: showsPdfInPage(false), ...options });
  await nameCertificate(learner, NAME);
  return learner;
}

test('the learner saves a name, sees the certificate, and finds the same one in the mail', async () => {
  const email = 'zoe+es&co@school.example';
  const account = { email, password: 'secret' };
  const learner = await Learner.open({ path: '#page/140100', progress: { known: 30, days: 4 }, account, before: showsPdfInPage(true) });
  const { page } = learner;
  await learner.tap('Get my certificate');
  await learner.sees('Your certificate');
  await learner.tap('Save');
  await answer(learner, 'Please fill in the required fields');
  await page.getByLabel('Your full name').press('Enter');
  await answer(learner, 'Please fill in the required fields');
  await nameCertificate(learner, NAME);
  await previewCertificate(learner);
  const text = await pdfTextAt((await page.locator('#pdfRendered iframe').getAttribute('src'))!);
  expect(await page.locator(':focus').textContent()).toContain('Preview');
  expect(text).toContain(NAME);
  expect(text).toMatch(/Spanish\s30\scards learned/);

  await learner.tap(SEND);
  await answer(learner, `The certificate was sent to ${email}!`);
  const mail = await mailTo(inject('dataFolder'), email);
  // Only the certificate has the name.
  expect(mail.html).toContain('Well done!');
  expect(mail.html).not.toContain('Łukasz');
  expect(await readPdf(mail.attachments[0]!.content)).toEqual([text]);

  await page.reload();
  expect(await page.getByPlaceholder(NAME).isDisabled()).toBe(true);
});

test('a preview that fails says so, and without an account nothing is sent', async () => {
  const learner = await openWithName({ before: showsPdfInPage(true), expectedErrors: /503/ });
  const methods: string[] = [];
  await learner.page.route('**/api/utils/**', (route) => {
    methods.push(route.request().method());
    return route.fulfill({ status: 503 });
  });
  await previewCertificate(learner);
  await answer(learner, "We couldn't show the certificate");
  await learner.tap(SEND);
  await answer(learner, 'you first need an account');
  expect(methods).not.toContain('POST');
  expect(await learner.page.locator('#pdfRendered iframe').count()).toBe(0);
});

test('a browser that shows no PDF in a page opens it beside the app', async () => {
  const learner = await openWithName({});
  const isOpened = learner.page.context().waitForEvent('request', (request) => request.isNavigationRequest());
  await previewCertificate(learner);
  expect(await pdfTextAt((await isOpened).url())).toContain(NAME);
});

test.each([
  ['ios', 'openInWebView', /previewCertificate\?name=Zo/],
  ['android', 'openDocumentFromLocalPath', /KavaTrilo\/certificate\.pdf/],
] as const)('on %s the preview goes to %s', async (phone, method, target) => {
  const learner = await openWithName({ phone });
  await previewCertificate(learner);
  const asked = () =>
    learner.page.evaluate((name) => JSON.stringify(window.phone.calls.find((call) => call.method === name)) ?? '', method);
  await expect.poll(asked).toMatch(target);
});
