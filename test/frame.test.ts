import type { Frame, Page } from 'playwright';
import { expect, inject, test } from 'vitest';
import { Latch } from '../app/platform/Latch';
import { openApp } from './app';

// The app in a frame of the companion site. With the default settings that site has the app's own origin.

type Site = {
  isForeign?: boolean;
  development?: boolean;
  query?: string;
  prepare?: (page: Page) => Promise<unknown>;
  expectedErrors?: RegExp;
};

/** Opens a site that holds the app and a second frame, and waits until the app says that it has loaded. */
async function openSite({
  isForeign,
  development,
  query = '',
  prepare,
  expectedErrors = /favicon/,
}: Site = {}): Promise<{ page: Page; frame: Frame }> {
  const app = inject(development ? 'developmentAddress' : 'address');
  const address = isForeign ? app.replace('127.0.0.1', 'localhost') : app;
  // Any file of the server will do as the site's page; a page made up by the test could not reach a local address.
  const page = await openApp({ address, path: 'data/content/es/string_en.json', expectedErrors });
  await page.addInitScript('window.isWeb = true');
  await prepare?.(page);
  await page.evaluate(`window.told = []; addEventListener('message', ({ data }) => told.push(data));
    document.body.innerHTML = '<iframe name="app" src="${app}${query}" height="700"></iframe><iframe name="other"></iframe>'`);
  await expect.poll(() => page.evaluate('told'), { timeout: 20_000 }).toContain('app-loaded');
  return { page, frame: page.frame('app')! };
}

const goTo = (url: unknown) => `${JSON.stringify({ type: 'ZORV_GOTO', url })}`;

/** Resolves when the app has had the message: its listener came before this one. */
async function post(from: Page | Frame, frame: Frame, message: string): Promise<void> {
  await frame.evaluate(`void (window.arrival = new Promise((resolve) => addEventListener('message', () => resolve())))`);
  await from.evaluate(`top.frames[0].postMessage(${message}, '*')`);
  await frame.evaluate('arrival');
}

test('only the companion site around the frame may send the app somewhere', async () => {
  const { page, frame } = await openSite();
  await post(page.frame('other')!, frame, goTo('search'));
  await post(frame, frame, goTo('search'));
  for (const malformed of ['"ZORV_GOTO"', 'null', goTo({ link: 'config', extra: 'update' })]) await post(page, frame, malformed);
  expect(await frame.evaluate('location.hash')).toBe('');

  await post(page, frame, goTo('/progress'));
  expect(await frame.evaluate('location.hash')).toBe('#progress');
});

test('another site may not, even where a host has let it frame the app', async () => {
  const prepare = async (page: Page) => {
    // A page that the test hands over counts as one from the internet.
    await page.context().grantPermissions(['local-network-access']);
    await page.route(inject('address'), async (route) =>
      route.fulfill({ response: await route.fetch(), headers: { 'Content-Type': 'text/html' } }),
    );
  };
  const { page, frame } = await openSite({ isForeign: true, prepare });
  await post(page, frame, goTo('progress'));
  expect(await frame.evaluate('location.hash')).toBe('');
});

test("the account in the frame's address becomes the app's, and its credential is not stored", async () => {
  const { frame } = await openSite({ development: true, query: '?user=Ana%40School.example&email_hash=5ecre7' });
  await frame.locator('#navbar_learn').waitFor();
  const account = `import('/app/utils/placeholders/DynSTR.ts').then(async ({ DynSTR }) => [DynSTR.get_UserEmail(), await DynSTR.get_UserPassword()])`;
  expect(await frame.evaluate(account)).toEqual(['ana@school.example', 'email_hash:5ecre7']);
  expect(await frame.evaluate('JSON.stringify([localStorage, sessionStorage])')).not.toContain('5ecre7');
});

test('the site hears of blocked storage and of a browser that cannot run the app, and the frame says so too', async () => {
  const prepare = async (page: Page) => {
    await page.addInitScript(`Object.defineProperty(window, 'sessionStorage', { get() { throw new Error('blocked') } })`);
    await page.addInitScript('WebAssembly.instantiate = WebAssembly.instantiateStreaming = () => Promise.reject(new Error("off"))');
  };
  const { page, frame } = await openSite({ prepare, expectedErrors: /./ });
  await expect.poll(() => page.evaluate('told.toSorted()')).toEqual(['app-loaded', 'cross-domain-err', 'reject-browser']);
  await frame.locator('#startFailure button').waitFor();
});

test('a test deployment offers the latest content, and says when it did not come', async () => {
  const { page, frame } = await openSite({ development: true, expectedErrors: /./ });
  await frame.locator('#navbar_learn').waitFor();
  expect(await frame.getByRole('dialog').isVisible()).toBe(false);
  const answer = new Latch();
  await page.route('**/api/content/**', (route) => answer.when().then(() => route.abort()));
  await frame.evaluate(`(async () => {
    (await import('/app/platform/settings.ts')).settings.testDeploymentMarker = location.host;
    void (await import('/app/start/openCourse.ts')).openCourse();
  })()`);
  await frame.getByRole('button', { name: 'Yes, sure!' }).click();
  await frame.getByText('Loading latest content...').waitFor();
  answer.open();
  await frame.getByText('Unable to get latest content!').waitFor();
  expect(await frame.locator('#busy').isVisible()).toBe(false);
});
