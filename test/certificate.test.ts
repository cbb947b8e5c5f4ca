import type { Page } from 'playwright';
import { expect, inject, test } from 'vitest';
import { answer } from './answer';
import type { Options } from './app';
import { Learner } from './Learner';
import { mailTo } from './mailbox';
import { readPdf } from './readPdf';

const NAME = 'Zoë & <Łukasz>';
const CERTIFICATE_PAGE = '#page/1647340';
const SEND = 'Send Certificate By Email';

const showsPdfInPage = (value: boolean) => (page: Page) =>
  page.addInitScript(`Object.defineProperty(navigator, 'pdfViewerEnabled', { value: ${value} })`);

async function savesName(learner: Learner): Promise<void> {
  await learner.arrivesAt('page');
  await learner.page.getByLabel('Your full name').fill(NAME);
  await learner.tap('Save');
  await answer(learner, `Is ${NAME} correct?`, 'Yes');
}

async function previews(learner: Learner): Promise<void> {
  await learner.tap('Preview');
  await answer(learner, 'can take a few seconds');
}

async function openWithName(options: Options): Promise<Learner> {
  const learner = await Learner.open({ path: CERTIFICATE_PAGE, before: showsPdfInPage(false), ...options });
  await savesName(learner);
  return learner;
}

const textAt = async (address: string) => (await readPdf(await (await fetch(address)).arrayBuffer())).join();

test('the learner saves a name, sees the certificate, and finds the same one in the mail', async () => {
  const email = 'zoe+es&co@school.example';
  const account = { email, password: 'secret' };
  const learner = await Learner.open({ path: '#page/140100', progress: { known: 30, days: 4 }, account, before: showsPdfInPage(true) });
  const { page } = learner;
  await learner.tap('Get my certificate');
  await learner.sees('Your certificate');
  await learner.tap('Save');
  await answer(learner, 'Please fill in all the fields');
  await savesName(learner);
  await previews(learner);
  const text = await textAt((await page.locator('#pdfRendered iframe').getAttribute('src'))!);
  expect(await page.locator(':focus').textContent()).toContain('Preview');
  expect(text).toContain(NAME);
  expect(text).toMatch(/Spanish\s30\scards learned/);

  await learner.tap(SEND);
  await answer(learner, `The certificate was sent to ${email}!`);
  const mail = await mailTo(inject('dataFolder'), email);
  expect(mail.html).toContain('Zoë &amp; &lt;Łukasz&gt;');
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
  await previews(learner);
  await answer(learner, "We couldn't show the certificate");
  await learner.tap(SEND);
  await answer(learner, 'you first need an account');
  expect(methods).not.toContain('POST');
  expect(await learner.page.locator('#pdfRendered iframe').count()).toBe(0);
});

test('a browser that shows no PDF in a page opens it beside the app', async () => {
  const learner = await openWithName({});
  const isOpened = learner.page.context().waitForEvent('request', (request) => request.isNavigationRequest());
  await previews(learner);
  expect(await textAt((await isOpened).url())).toContain(NAME);
});

test.each([
  ['ios', 'openInWebView', /previewCertificate\?name=Zo/],
  ['android', 'openDocumentFromLocalPath', /KavaTrilo\/certificate\.pdf/],
] as const)('on %s the preview goes to %s', async (phone, method, target) => {
  const learner = await openWithName({ phone });
  await previews(learner);
  const asked = () =>
    learner.page.evaluate((name) => JSON.stringify(window.phone.calls.find((call) => call.method === name)) ?? '', method);
  await expect.poll(asked).toMatch(target);
});
