/*
 * Builds the site with the sync host fixed at build time and serves it from a small local server
 * that has files but no API. In the first test a learner on a simulated Android phone loads the
 * app from there, subscribes and has a certificate sent, which must reach the real test server.
 * The second gives HTML in place of the API's answers and expects the app to report each failure.
 * Build and server are ready before either test starts.
 */
import { once } from 'node:events';
import { mkdtemp, readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { afterAll, expect, inject, test } from 'vitest';
import { answer } from './answer';
import type { Options } from './app';
import { Learner } from './Learner';
import { mailTo } from './mailbox';
import { buildSite } from './site';
import { CERTIFICATE_PAGE, nameCertificate, previewCertificate } from './steps';

const TYPES: Record<string, string> = {
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
};

const site = await mkdtemp(join(inject('site'), 'phone-'));
await buildSite(site, { VITE_SYNC_HOST: new URL(inject('address')).origin });
const readBuilt = (path: string) => readFile(join(site, 'dist', path));

/** As a phone's shell does, it answers the page at every address without a file. */
const shell = createServer(async (request, response) => {
  const { pathname } = new URL(request.url!, 'http://phone');
  response.setHeader('Content-Type', TYPES[extname(pathname)] ?? 'text/html');
  // For `/` the path is the `dist` folder itself, which can't be read as a file, so the start page
  // comes from the same fallback as unknown addresses.
  response.end(await readBuilt(pathname).catch(() => readBuilt('index.html')));
}).listen(0, '127.0.0.1');
// Port 0 lets the system choose a free port, which is known only once the server listens; the
// first test reads it from `address()`.
await once(shell, 'listening');
afterAll(() => void shell.close());

async function subscribe(email: string, options: Options): Promise<Learner> {
  const account = { email, password: 'secret' };
  // `options` come last, so a test can replace the phone, the path or the account.
  const learner = await Learner.open({ phone: 'android', path: '#page/131678', account, ...options });
  await learner.page.locator('#fname').fill('Ana');
  await learner.tap('Subscribe');
  return learner;
}

test('a phone whose build knows the sync host alone reaches the whole server', async () => {
  const email = 'ana+phone@school.example';
  const learner = await subscribe(email, { address: `http://127.0.0.1:${(shell.address() as AddressInfo).port}/` });
  await answer(learner, "You're on the list");
  await learner.goTo(CERTIFICATE_PAGE);
  await nameCertificate(learner, 'Ana');
  await learner.tap('Send Certificate By Email');
  await answer(learner, 'The certificate was sent');
  // The mail is looked up in the test server's data folder, which proves that the request got
  // there and not merely to the shell.
  expect((await mailTo(inject('dataFolder'), email)).attachments).toHaveLength(1);
});

test('a page in place of an answer is no success', async () => {
  // `fulfill` answers with status 200 unless told otherwise, so only the content shows that this
  // is no real answer.
  const before: Options['before'] = (page) =>
    page.route(/api\/utils/, (route) => route.fulfill({ contentType: 'text/html', body: '<!doctype html><p>Log in</p>' }));
  const learner = await subscribe('bea@school.example', { before });
  await answer(learner, "We couldn't add this address");
  await learner.goTo(CERTIFICATE_PAGE);
  await nameCertificate(learner, 'Bea');
  await previewCertificate(learner);
  await answer(learner, "We couldn't show the certificate");
  await learner.tap('Send Certificate By Email');
  await answer(learner, "We couldn't send the certificate");
});
