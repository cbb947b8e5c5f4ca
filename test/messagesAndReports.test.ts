import { execFile } from 'node:child_process';
import { createHmac } from 'node:crypto';
import { mkdtemp, writeFile } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import type { Page } from 'playwright';
import { expect, inject, onTestFinished, test, vi } from 'vitest';
import { addAccount } from './addAccount';
import { startServer } from './app';
import { Learner } from './Learner';
import { buildSite, type Server, serveSite } from './site';

const EMAIL = 'ana@school.example';
const COMPANION_SECRET = 'known to the site and the server';
const FRAME_QUERY = `?user=${EMAIL}&email_hash=${createHmac('sha256', COMPANION_SECRET).update(EMAIL).digest('hex')}`;

const publish = (server: Server, ...messages: object[]) => writeFile(join(server.dataFolder, 'messages.json'), JSON.stringify(messages));
const nextPoll = (page: Page) => page.waitForResponse(/messaging\/poll/);
const whenIdle = (page: Page) => page.evaluate('new Promise((resolve) => requestIdleCallback(resolve))');

function watchPolls(page: Page): string[] {
  const polls: string[] = [];
  page.on('request', (request) => request.url().includes('messaging/poll') && polls.push(request.url()));
  return polls;
}

/** Resolves when the app has dealt with the answer of its poll. Answers what it told the server. */
async function restart(page: Page): Promise<Record<string, string>> {
  const [answer] = await Promise.all([nextPoll(page), page.reload()]);
  await answer.finished();
  await whenIdle(page);
  return Object.fromEntries(new URL(answer.url()).searchParams);
}

test("the host's message shows at the next start and not after it, and nothing in it runs", async () => {
  const server = await startServer();
  const learner = await Learner.open({ address: server.address, progress: { known: 30, due: 0, days: 1 } });
  const { page } = learner;
  const box = page.locator('#startupbox');
  await nextPoll(page);

  const message = '<b>Ten</b> new dialogs<iframe src="/"></iframe>';
  await publish(server, { id: 57, title: 'News', message, btn_label: 'Look', btn_url: 'javascript:alert(1)' });
  expect(await restart(page)).toMatchObject({ 'userData[zorv_nbCardKnown]': '30', 'userData[device_platform]': 'web' });
  await box.locator('b').getByText('Ten').waitFor();
  expect(await box.locator('iframe, a').count()).toBe(0);
  await box.getByRole('button', { name: 'Look' }).click();
  await box.waitFor({ state: 'hidden' });
  await restart(page);
  expect(await box.count()).toBe(0);

  await publish(server, { id: 100, message: 'Newer' });
  await restart(page);
  await box.getByRole('heading', { name: 'KavaTrilo' }).waitFor();
  await publish(server, { id: 99, message: 'Older' });
  await restart(page);
  expect(await box.count()).toBe(0);
  await publish(server, { id: 123456, message: 'A trial' });
  for (let start = 0; start < 2; start++) await restart(page).then(() => box.getByText('A trial').waitFor());
});

test("a course switch brings no second poll, and the next start asks for that course's message", async () => {
  const server = await startServer();
  await publish(server, { id: 1, course: 'fr', message: 'For French' }, { id: 2, course: 'es', message: 'For Spanish' });
  const before = (page: Page) => page.addInitScript(`localStorage.setItem('ZORV.firstLaunch', 'false')`);
  const learner = await Learner.open({ address: server.address, phone: 'ios', progress: { known: 5 }, before });
  const { page } = learner;
  await page.locator('#startupbox .btn-ok').click();
  const polls = watchPolls(page);
  await page.locator('#defaultHeader .btn-change-app-flag').click();
  await page.getByRole('dialog').getByRole('combobox').selectOption('fr');
  await page.getByRole('dialog').getByRole('button', { name: 'Ok' }).click();
  await learner.sees('French');
  await page.locator('#busy').waitFor({ state: 'hidden' });
  await whenIdle(page);
  await restart(page);
  await page.locator('#startupbox').getByText('For French').waitFor();
  expect(polls).toHaveLength(1);
});

test('a phone asks for no message on its first launch, and starts attribution with the key of its course', async () => {
  let polls: string[] = [];
  const before = async (page: Page) => {
    polls = watchPolls(page);
    await page.route('**/data/localized.json', async (route) =>
      route.fulfill({ json: { ...(await (await route.fetch()).json()), APPSFLYER_KEY: 'key' } }),
    );
  };
  const { page } = await Learner.open({ phone: 'android', before });
  await expect.poll(() => page.evaluate(`phone.calls.find(({ method }) => method === 'initSDK')?.options.devKey`)).toBe('key');
  await page.waitForLoadState('networkidle');
  await whenIdle(page);
  await page.evaluate(`localStorage.setItem('ZORV.firstLaunch', 'false')`);
  expect(await restart(page)).toMatchObject({ 'userData[device_platform]': 'android', 'userData[device_uuid]': expect.any(String) });
  expect(polls).toHaveLength(1);
});

test('the command switches a log on and, after an error and a sync, prints that error', async () => {
  const server = await startServer({ COMPANION_SECRET });
  await addAccount(server.dataFolder, EMAIL, 'sesame');
  const main = join(inject('site'), 'server/dist/main.js');
  const env = { ...process.env, DATA_FOLDER: server.dataFolder };
  const log = async (...words: string[]) => (await promisify(execFile)('node', [main, 'log', EMAIL, 'es', ...words], { env })).stdout;
  await expect(log('many')).rejects.toMatchObject({ code: 1, stderr: expect.stringContaining('ADDRESS COURSE') });
  await log('50', 'Statistics.send', 'CachedVariable.set');

  const before = (page: Page) => page.addInitScript('window.isWeb = true');
  const { page } = await Learner.open({ address: server.address, path: FRAME_QUERY, before, expectedErrors: /Unable to trace|broken/ });
  await page.waitForEvent('console', (line) => line.text() === 'Unable to trace on CachedVariable');
  await Promise.all([page.waitForEvent('pageerror'), page.evaluate(`void setTimeout(() => { throw new Error("it's broken") })`)]);
  await page.evaluate(`location.hash = 'search'`);
  await page.locator('#search.active').waitFor();
  // A browser syncs when the network is back.
  await page.evaluate(`dispatchEvent(new Event('offline')); dispatchEvent(new Event('online'))`);
  await expect.poll(log).toMatch(/\[start\] start logging.*\[window.onerror\] .*it's broken.*\[router\] navigate {2}\("search"/s);
  expect(await log()).not.toContain('email_hash');
});

/** A tag that posts each command to its own site. */
const TAG = `const report = (command) => fetch(new URL('/collect', tag), { method: 'POST', body: JSON.stringify([...command]) });
  const tag = document.currentScript.src;
  dataLayer.forEach(report);
  dataLayer.push = report;`;

/** A build with an analytics id, and a site on another port for its tag. */
async function startWithAnalytics() {
  const reports: unknown[] = [];
  const site = new Hono()
    .use(cors())
    .get('/tag.js', (c) => c.body(TAG, 200, { 'Content-Type': 'text/javascript' }))
    .post('/collect', async (c) => c.json(reports.push(await c.req.json())));
  const { port } = await new Promise<AddressInfo>((resolve) => {
    const listener = serve({ fetch: site.fetch, port: 0, hostname: '127.0.0.1' }, resolve);
    onTestFinished(() => void listener.close());
  });
  vi.stubEnv('VITE_ANALYTICS_ID', 'G-1');
  vi.stubEnv('VITE_ANALYTICS_SCRIPT', `http://127.0.0.1:${port}/tag.js`);
  vi.stubEnv('VITE_ANALYTICS_COLLECTOR', `http://127.0.0.1:${port}`);
  const folder = await mkdtemp(join(inject('site'), 'analytics-'));
  await buildSite(folder).finally(vi.unstubAllEnvs);
  const { address, stop } = await serveSite(folder);
  onTestFinished(stop);
  return { address, reports };
}

test('the tag hears of pages in a browser, and of launches on a phone', { timeout: 180_000 }, async () => {
  const { address, reports } = await startWithAnalytics();
  const browser = await Learner.open({ address });
  await browser.seesAtHome(0, 'Learn');
  await browser.page.evaluate(`location.hash = 'explore'`);
  await expect.poll(() => reports).toContainEqual(['event', 'pageview', { hit_type: 'pageview', page: '/zorv_es/explore' }]);
  expect(JSON.stringify(reports)).not.toMatch(/launch|custom_dimension/);

  const phone = await Learner.open({ address, phone: 'ios', progress: { known: 30, due: 0, days: 1 } });
  await phone.seesAtHome(30, 'Learn');
  await phone.page.evaluate(`phone.emit('App', 'resume')`);
  const launch = { app_name: 'zorv_en_es', app_version: expect.any(String), screen_name: '/zorv_en_es/application_launch' };
  await expect.poll(() => reports).toContainEqual(['event', 'screen_view', launch]);
  await expect.poll(() => reports).toContainEqual(['set', { custom_dimension: 'cd5', typeVersion: 'normal' }]);
  await expect.poll(() => reports).toContainEqual(['set', { custom_dimension: 'cd6', nbCardKnown: 30 }]);
});
