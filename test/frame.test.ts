/*
 * Runs the app in an iframe of a host page and checks what the two tell each other by window
 * messages. `openSite` builds the host with the app's frame and a second one, notes what the host
 * is sent in `told`, and returns once the app has reported 'app-loaded'. The tests then speak to
 * the app through `post`, whose sender is a real window, and read the outcome from the frame's
 * hash, its dialogs or `told`. Tests that import the app's own modules by path need the
 * development address, and reach the same module instances as the running app.
 */
import type { Frame, Page } from 'playwright';
import { expect, inject, test } from 'vitest';
import { Latch } from '../app/platform/Latch';
import { openApp } from './app';

// The app in a frame of the companion site. With the default settings that site has the app's own origin.

type Site = {
  isForeign?: boolean;
  development?: boolean;
  /**
   * Appended to the frame's address as it stands, so it has to bring its own '?' or '#'.
   */
  query?: string;
  /**
   * Runs while the frame does not exist yet, so that routes, init scripts and a fake clock are in
   * place before the app's first request.
   */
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
  // The host document is loaded already and stays without this flag; the script takes effect in
  // the frames that are added below.
  await page.addInitScript('window.isWeb = true');
  await prepare?.(page);
  // The listener is set before the frames are inserted, or an early message could be missed. The
  // app's frame has to come first, since `post` finds it as `top.frames[0]`.
  await page.evaluate(`window.told = []; addEventListener('message', ({ data }) => told.push(data));
    document.body.innerHTML = '<iframe name="app" src="${app}${query}" height="700"></iframe><iframe name="other"></iframe>'`);
  await expect.poll(() => page.evaluate('told'), { timeout: 20_000 }).toContain('app-loaded');
  return { page, frame: page.frame('app')! };
}

/**
 * Yields source text rather than a message: `post` pastes it into a script, where the JSON reads
 * as an object literal.
 */
const goTo = (url: unknown) => `${JSON.stringify({ type: 'ZORV_GOTO', url })}`;

/** Resolves when the app has had the message: its listener came before this one. */
async function post(from: Page | Frame, frame: Frame, message: string): Promise<void> {
  // The `void` keeps `evaluate` from waiting for the promise here, which would block before the
  // message is even sent. Listeners of one window run in the order they were added, so `arrival`
  // resolves after the app's listener has been called.
  await frame.evaluate(`void (window.arrival = new Promise((resolve) => addEventListener('message', () => resolve())))`);
  // The script runs inside `from`, which makes that window the `source` of the event that the app
  // receives.
  await from.evaluate(`top.frames[0].postMessage(${message}, '*')`);
  await frame.evaluate('arrival');
}

test('only the companion site around the frame may send the app somewhere', async () => {
  const { page, frame } = await openSite();
  // The second frame has no address of its own and so inherits the host's origin. Its message
  // differs from one of the site in the source alone.
  await post(page.frame('other')!, frame, goTo('search'));
  await post(frame, frame, goTo('search'));
  // A bare string, a null and an object in place of the url: each must be passed over without an
  // error or a change of the hash.
  for (const malformed of ['"ZORV_GOTO"', 'null', goTo({ link: 'config', extra: 'update' })]) await post(page, frame, malformed);
  expect(await frame.evaluate('location.hash')).toBe('');

  // A message that does work shows that the silence before was a refusal and not a deaf listener.
  // The leading slash is dropped on the way: '/progress' becomes '#progress'.
  await post(page, frame, goTo('/progress'));
  expect(await frame.evaluate('location.hash')).toBe('#progress');
});

test('another site may not, even where a host has let it frame the app', async () => {
  const prepare = async (page: Page) => {
    // A page that the test hands over counts as one from the internet.
    await page.context().grantPermissions(['local-network-access']);
    // Fulfilling with its own `headers` replaces those of the server, so one that forbids framing
    // by another origin does not reach the browser.
    await page.route(inject('address'), async (route) =>
      route.fulfill({ response: await route.fetch(), headers: { 'Content-Type': 'text/html' } }),
    );
  };
  const { page, frame } = await openSite({ isForeign: true, prepare });
  await post(page, frame, goTo('progress'));
  expect(await frame.evaluate('location.hash')).toBe('');
});

test('live content is the newest version that the site has pushed, and cannot be left', async () => {
  const { page, frame } = await openSite({ query: '#liveContent' });
  const version = (title: unknown, content: unknown) => JSON.stringify({ title, content });
  const shown = () => frame.locator('#pageTitle, #dynamic_content').allInnerTexts();
  // The app asks for content once it is ready to take it, so the first version is not sent before
  // that.
  await expect.poll(() => page.evaluate('told')).toContain('listen-for-content');
  await post(page, frame, version('First', 'Known: <span class="nbCardKnown"></span>'));
  await expect.poll(shown).toEqual(['First', 'Known: 0']);

  // Both at once, so that the one which asks the database is filled last.
  const versions = [version('Slow', '<span class="nbCardKnown"></span>'), version('Second', '<a href="#index">Leave</a><script></script>')];
  // Both events are dispatched within one script, which leaves no time for the first version to
  // finish before the second arrives. `origin` and `source` are set by hand to what a message from
  // the site would carry.
  await frame.evaluate(`for (const data of [${versions}]) dispatchEvent(new MessageEvent('message', { data, origin, source: parent }))`);
  await post(page.frame('other')!, frame, version('Stranger', 'text'));
  // An object that has a length but is no text must not replace what is shown.
  await post(page, frame, version('No text', { length: 1 }));
  await frame.getByRole('link', { name: 'Leave' }).click();
  await frame.getByRole('dialog').getByText("Sorry, you can't exit this page").waitFor();
  // 'Second' still stands, although 'Slow' had to wait for the database, and neither the stranger
  // nor the version without text got through.
  expect([await frame.evaluate('location.hash'), ...(await shown())]).toEqual(['#liveContent', 'Second', 'Leave']);
});

/** The page with this id never comes from the database. */
const holdPage = (id: number) => `import('/app/models/Page.ts').then(({ Page }) => {
  const { load } = Page;
  Page.load = (id) => (id == ${id} && !window.isFree ? new Promise(() => {}) : load(id));
  location.hash = 'page/${id}';
})`;

test('a page that does not come is given up unless it was left, and opens after the first sync and the wizard', async () => {
  // The clock is installed before the frame exists, so the app's timers run on it and the 15
  // seconds pass at once.
  const { page, frame } = await openSite({ development: true, prepare: (page) => page.clock.install() });
  const dialog = frame.getByRole('dialog');
  const waitForPage = async (id: number) => {
    // Each call wraps `Page.load` as the call before left it, so ids held earlier stay held until
    // `isFree` is set.
    await frame.evaluate(holdPage(id));
    // The dots show that the page is open and waiting. Moving the clock before that could miss the
    // timer.
    await frame.locator('#page.active .dots').waitFor();
  };
  await frame.locator('#navbar_learn').waitFor();
  await waitForPage(1900101);
  await frame.evaluate('location.hash = "index"');
  await frame.locator('#index.active').waitFor();
  await page.clock.fastForward(15_000);
  expect(await dialog.isVisible()).toBe(false);

  await waitForPage(1900103);
  await page.clock.fastForward(15_000);
  await dialog.getByRole('button', { name: 'No' }).click();

  await waitForPage(1900102);
  // After one that succeeded, the newcomer would be in the wizard already.
  await frame.evaluate(`import('/app/utils/sync/DBSync.ts').then(({ DBSync }) => DBSync.trigger('endSync', 'failed'))`);
  await page.clock.fastForward(15_000);
  await dialog.getByRole('button', { name: 'Close' }).click();
  // Held ids load again from here on. The hash goes to the index, so it is the app that has to
  // open the page after 'exitWizard'; the test does not navigate there.
  await frame.evaluate('window.isFree = true; location.hash = "index"');
  await frame.evaluate(`import('/app/utils/base/ZORV.ts').then(({ ZORV }) => ZORV.trigger('exitWizard'))`);
  await frame.locator('#pageTitle').getByText('Finding your way').waitFor();
});

test('the first sync leads a newcomer to the start wizard, which ends without its account page', async () => {
  const { frame } = await openSite({ development: true });
  await frame.locator('#index .btn-main').waitFor();
  await frame.evaluate(`import('/app/utils/sync/DBSync.ts').then(({ DBSync }) => DBSync.trigger('endSync', 'synced'))`);
  await expect.poll(() => frame.evaluate('location.hash')).toBe('#startwizard/after/0');

  // The site has the account already.
  await frame.evaluate('location.hash = "startwizard/after/45"');
  // A panel still in its animation is not matched, so each click waits until the panel has
  // settled. After 'All set!' the index must follow directly; an account page in between would let
  // the wait below time out.
  for (const text of ['going to like this', 'All set!'])
    await frame.locator('.panel.active:not(.animation-active)', { hasText: text }).getByRole('button', { name: 'Next' }).click();
  await frame.locator('#index.active .btn-main').waitFor();
  expect(await frame.evaluate(`import('/app/utils/variables/wizardShown.ts').then(({ wizardShown }) => wizardShown.get())`)).toBe(true);
});

test("the account in the frame's address becomes the app's, and its credential is not stored", async () => {
  // The server would refuse this credential, which then goes.
  const prepare = (page: Page) => page.route('**/appsync', () => {});
  const { frame } = await openSite({ development: true, prepare, query: '?user=Ana%40School.example&email_hash=5ecre7' });
  await frame.locator('#navbar_learn').waitFor();
  const account = `import('/app/utils/placeholders/DynSTR.ts').then(async ({ DynSTR }) => [DynSTR.get_UserEmail(), await DynSTR.get_UserPassword()])`;
  expect(await frame.evaluate(account)).toEqual(['ana@school.example', 'email_hash:5ecre7']);
  // Serialising both storages covers keys as well as values, so the credential would be found
  // under whatever name it was kept.
  expect(await frame.evaluate('JSON.stringify([localStorage, sessionStorage])')).not.toContain('5ecre7');
});

test('the site hears of blocked storage and of a browser that cannot run the app, and the frame says so too', async () => {
  const prepare = async (page: Page) => {
    // The getter throws on mere access, before any method of the storage is called, as in a
    // browser that blocks it.
    await page.addInitScript(`Object.defineProperty(window, 'sessionStorage', { get() { throw new Error('blocked') } })`);
    await page.addInitScript('WebAssembly.instantiate = WebAssembly.instantiateStreaming = () => Promise.reject(new Error("off"))');
  };
  const { page, frame } = await openSite({ prepare, expectedErrors: /./ });
  // Sorted, because the order of the three messages does not matter here; the exact comparison
  // still catches one that is sent twice.
  await expect.poll(() => page.evaluate('told.toSorted()')).toEqual(['app-loaded', 'cross-domain-err', 'reject-browser']);
  await frame.locator('#startFailure button').waitFor();
});

const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko)';
const SAFARI = `${IPHONE} Version/17.4 Mobile/15E148 Safari/604.1`;
const CHROME = `${IPHONE} CriOS/124.0 Mobile/15E148 Safari/604.1`;

/** This browser has no app to hand an address to, so the windows that the page opens are only noted. */
const openRefused = (agent: string, query: string) =>
  openSite({
    query,
    // `userAgent` cannot be changed by assignment, so the property is redefined. The replaced
    // `window.open` returns nothing, as if no window had opened.
    prepare: (page) =>
      page.addInitScript(`Object.defineProperty(navigator, 'userAgent', { value: '${agent}' });
        window.opened = []; window.open = (address) => void opened.push(address)`),
    expectedErrors: /favicon|could not start|scheme does not have a registered handler/,
  });

/**
 * A pair: the windows asked for, then the addresses put into hidden frames. The table below
 * expects Safari to use the first way and Chrome the second.
 */
const handedOver = `[opened, [...document.querySelectorAll('#__protoProxy iframe')].map(({ src }) => src)]`;

// After the two names and the answer come the agent, the hash of the frame and the expected pair.
// Where no app is named, the preselected version stands. The hash '#page/123' is handed over as
// 'dynpage/123', an empty one as 'dynpage/index'.
test.each([
  ['Safari', 'KavaTrilo', 'Yes', SAFARI, '#page/123', [['com.kavatrilo.es://#dynpage/123&target=es'], []]],
  ['Safari', 'KavaTrilo', 'No', SAFARI, '', [[], []]],
  ['Chrome', undefined, 'Yes', CHROME, '', [[], ['com.kavatrilo.es.lite://#dynpage/index&target=es']]],
])('%s on an iPhone offers the app before the site is told: %s, %s', async (_, app, answer, agent, query, addresses) => {
  const { page, frame } = await openRefused(agent, query);
  await frame.getByText('Please tell us which version you have.').waitFor();
  // While the question is open the site must not hear of the rejection, or it could act before the
  // learner has answered.
  expect(await page.evaluate('told')).toEqual(['app-loaded']);
  if (app) await frame.getByRole('radio', { name: app, exact: true }).check();
  await frame.getByRole('button', { name: answer, exact: true }).click();
  await expect.poll(() => page.evaluate('told')).toEqual(['app-loaded', 'reject-browser']);
  expect(await frame.evaluate(handedOver)).toEqual(addresses);
});

test('a page that the app on the phone could not find is not offered there', async () => {
  const { page, frame } = await openRefused(SAFARI, '#page/word');
  await expect.poll(() => page.evaluate('told')).toContain('reject-browser');
  // Read only after the rejection has been told, which with an offer would wait for the answer.
  expect(await frame.getByRole('dialog').isVisible()).toBe(false);
});

test('a test deployment offers the latest content, and says when it did not come', async () => {
  const { page, frame } = await openSite({ development: true, expectedErrors: /./ });
  await frame.locator('#navbar_learn').waitFor();
  expect(await frame.getByRole('dialog').isVisible()).toBe(false);
  // Holds the request open, so the loading text can be seen before the failure; `open` then lets
  // the route abort.
  const answer = new Latch();
  await page.route('**/api/content/**', (route) => answer.when().then(() => route.abort()));
  // The frame's own host is entered as the marker of a test deployment, and the course is opened
  // again under that setting. That call is not awaited, since the test has to answer its question
  // first.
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
