import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { zipSync } from 'fflate';
import type { Page, Route } from 'playwright';
import { expect, test } from 'vitest';
import { type Options, startServer } from './app';
import { Learner } from './Learner';

const AT_HOME = '#explore/2/200610';
const CARDS = { 'la casa': 10061, 'la ducha': 12003, 'el celular': 19067 };
const [MAIN, PACK, LITE] = ['11.17-es.zip', '11.17-es-201700.zip', '11.17-lite-es.zip'];
const READY = 'The sounds are ready';
const FAILED_DOWNLOAD = /SoundDownloader|\.zip/;
const DAY_MS = 86_400_000;

type Word = keyof typeof CARDS;
type Watched = { played: string[] };

const recording = (word: Word) => readFile(`course/sounds/es_${CARDS[word]}.mp3`);
const zip = { contentType: 'application/zip' };
/** For the roads that are not about what the server's archives hold. */
const small = Buffer.from(zipSync({ 'es_12003.mp3': await recording('la ducha'), 'es_10061.mp3': await recording('la casa') }));

class Listener extends Learner {
  /** The archives that were fetched, in order. */
  readonly fetched: string[] = [];
  readonly notice = this.page.locator('#bottomNotification.visible');

  static async onPhone(options: Options = {}): Promise<Listener> {
    const { page } = await Learner.open({ phone: 'android', path: AT_HOME, before: watchPlayer, ...options });
    const listener = new Listener(page);
    page.on('request', (one) => one.method() === 'GET' && /\.zip$/.test(one.url()) && listener.fetched.push(one.url().split('/').at(-1)!));
    await page.locator('.cardlist-element').first().waitFor();
    return listener;
  }

  play = (word: Word) =>
    this.page.locator(`.panel.active:not(.animation-active) .cardlist-btn-playsound[data-id="${CARDS[word]}"]`).click();
  isTold = (text: string) => this.notice.getByText(text).waitFor();
  answers = (name: string) => this.notice.getByRole('button', { name, exact: true }).click();
  noted = (key: string) => this.page.evaluate((key) => localStorage.getItem(key), key);
  notes = (key: string, value: string) => this.page.evaluate(([key, value]) => localStorage.setItem(key!, value!), [key, value]);
  servesSmall = () => this.page.route('**/*.zip', (route) => route.fulfill({ ...zip, body: small }));

  async hearsVoice(word: Word): Promise<void> {
    await this.page.evaluate(() => (window.phone.calls.length = 0));
    await this.play(word);
    const spoken = () => this.page.evaluate(() => window.phone.calls.find(({ method }) => method === 'speak')?.options);
    await expect.poll(spoken).toMatchObject({ text: word });
  }

  /** The simulated phone can reach every sound of the course, so it is the file that counts. */
  async hearsFile(word: Word, folder = 'sounds'): Promise<void> {
    await this.page.evaluate(() => ((window as unknown as Watched).played = []));
    await this.play(word);
    await expect.poll(() => this.page.evaluate(() => (window as unknown as Watched).played)).toEqual([expect.stringMatching(/^blob:/)]);
    const asked = await this.page.evaluate(() => window.phone.calls.findLast(({ options }) => /mp3/.test(JSON.stringify(options ?? ''))));
    expect(asked?.options).toMatchObject({ path: `KavaTrilo/es/${folder}/es_${CARDS[word]}.mp3` });
  }

  async isOnline(connected: boolean): Promise<void> {
    const status = { connected, connectionType: connected ? 'wifi' : 'none' };
    await (connected ? this.page.unroute('**/api/**') : this.page.route('**/api/**', (route) => route.abort()));
    await this.page.evaluate((status) => window.phone.emit('Network', 'networkStatusChange', status), status);
  }

  async restarts(): Promise<void> {
    await this.page.reload();
    await this.page.locator('.panel.active').waitFor();
  }

  archivesLeft = () =>
    this.page.evaluate(async () => {
      const folder = { directory: 'LIBRARY_NO_CLOUD', path: 'KavaTrilo' };
      const { files } = await Promise.resolve(window.phone.plugins.Filesystem!.readdir!(folder) as { files: { name: string }[] }).catch(
        () => ({ files: [] }),
      );
      return files.map(({ name }) => name).filter((name) => name.endsWith('.zip'));
    });
}

const watchPlayer = (page: Page) =>
  page.addInitScript(() => {
    const watched = Object.assign(window, { played: [] }) as unknown as Watched;
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      return play.call(this).then(() => void watched.played.push(this.src));
    };
  });

test('an Android phone speaks a missed card, installs all sounds, and plays them offline', { timeout: 180_000 }, async () => {
  const learner = await Listener.onPhone({ expectedErrors: /\/api\// });
  await learner.play('la casa');
  await expect.poll(() => learner.page.evaluate(() => (window as unknown as Watched).played[0])).toMatch(/data\/assets.*es_10061/);
  await learner.hearsVoice('la ducha');
  await learner.isTold('Installing the sounds');
  await learner.notice.getByText(READY).waitFor({ timeout: 150_000 });
  await learner.notice.waitFor({ state: 'detached' });
  expect([learner.fetched, await learner.noted('ZORV.soundsVersion'), await learner.archivesLeft()]).toEqual([[MAIN, PACK], '11.17', []]);

  await learner.restarts();
  await learner.isOnline(false);
  await learner.hearsFile('la ducha');
  await learner.page.evaluate("location.hash = 'explore/3/201700'");
  await learner.hearsFile('el celular');
});

test('an iPhone takes the first lessons from an archive of their own, and the rest when it is missed', async () => {
  const learner = await Listener.onPhone({ phone: 'ios' });
  await learner.hearsVoice('la casa');
  await learner.isTold(READY);
  expect([learner.fetched, await learner.noted('ZORV.soundsVersion_es')]).toEqual([[LITE], '11.17-lite']);
  await learner.hearsFile('la casa', 'sounds/lite');

  await learner.servesSmall();
  await learner.hearsVoice('la ducha');
  await expect.poll(() => learner.noted('ZORV.soundPacks')).toBe('{"es-201700":true}');
  expect([learner.fetched, await learner.noted('ZORV.soundsVersion_es')]).toEqual([[LITE, MAIN, PACK], '11.17']);
  await learner.hearsFile('la ducha');
});

test.each([
  ['11.16', ['11.16-11.17-es-inapppurchase.zip'], '11.17'],
  ['11.2', [PACK], '11.2'],
])('an installation of %s that misses a sound gets %s', async (version, archives, after) => {
  const learner = await Listener.onPhone();
  await learner.servesSmall();
  await learner.play('la ducha');
  await learner.isTold(READY);
  await learner.notes('ZORV.soundsVersion', version);
  await learner.notes('ZORV.soundPacks', '{}');
  await learner.page.evaluate("location.hash = 'explore/3/201700'");
  await learner.notice.waitFor({ state: 'detached' });
  await learner.hearsVoice('el celular');
  await learner.isTold(READY);
  expect([learner.fetched.slice(2), await learner.noted('ZORV.soundsVersion')]).toEqual([archives, after]);
});

test('the notice of a download covers no button of a dialog or a flashcard, and leaves a small phone the words', async () => {
  const learner = await Listener.onPhone();
  const { page } = learner;
  await page.route('**/*.zip', (route) => route.request().method() === 'HEAD' && route.fulfill(zip));
  await learner.play('la ducha');
  await learner.notice.getByRole('progressbar').waitFor();
  for (const [route, name] of [
    ['dialog/dialog_190101/audio', 'Finish this step'],
    ['learn/stack', /^Learn these/],
    ['learn/evaluation', 'Flip the card'],
  ] as const) {
    await page.evaluate(`location.hash = '${route}'`);
    await learner.tap(name);
  }
  expect(await learner.notice.isVisible()).toBe(true);

  await page.setViewportSize({ width: 360, height: 640 });
  await learner.goTo('learn/recordCompare');
  await learner.sees('(5) Listen & Repeat');
  await learner.tap('Flip the card');
  const [words, buttons] = ['.cardTextDetail', '.card-record-container'].map((part) => page.locator(`.is-current .back ${part}`));
  const overlap = async () => {
    const [text, below] = [await words!.boundingBox(), await buttons!.boundingBox()];
    return text!.y + text!.height - below!.y;
  };
  await expect.poll(overlap).toBeLessThanOrEqual(0);
});

test('each failure is told and records nothing, and Retry succeeds once its cause has gone', async () => {
  const learner = await Listener.onPhone({ expectedErrors: /SoundDownloader|\/api\// });
  const { page } = learner;
  let answer = (route: Route) => route.fulfill({ ...zip, body: small });
  const failsWith = async (message: string) => {
    await Promise.all([page.waitForEvent('console', (line) => line.text().includes('[SoundDownloader]')), learner.answers('Retry now')]);
    await learner.isTold(message);
    expect([await learner.noted('ZORV.soundsVersion'), await learner.archivesLeft()]).toEqual([null, []]);
  };

  await learner.isOnline(false);
  await learner.hearsVoice('la ducha');
  await learner.isTold('you need to connect to the Internet');
  await learner.isOnline(true);
  await page.route('**/*.zip', (route) => answer(route));

  answer = (route) => (route.request().method() === 'HEAD' ? route.fulfill(zip) : route.abort('connectionreset'));
  await failsWith('you are not connected');
  answer = (route) => route.fulfill({ ...zip, body: small.subarray(0, 500) });
  await failsWith("couldn't be saved");
  answer = (route) => route.fulfill({ contentType: 'text/html', body: 'Log in' });
  await failsWith('you are not connected');

  answer = (route) => route.fulfill({ ...zip, body: small });
  const disk = await page.evaluateHandle(() => ({ ...window.phone.plugins.Filesystem }));
  await page.evaluate(() => {
    window.phone.plugins.Filesystem!.writeFile = () => Promise.reject(new Error('No space left'));
  });
  await failsWith("couldn't be saved");
  await disk.evaluate((disk) => void Object.assign(window.phone.plugins.Filesystem!, disk));

  await learner.answers('Retry now');
  await learner.isTold(READY);
  await learner.hearsFile('la ducha');
});

test('a pack that fails ends the chain with its error, and Retry fetches only that pack', async () => {
  const learner = await Listener.onPhone({ expectedErrors: FAILED_DOWNLOAD });
  await learner.servesSmall();
  await learner.page.route(`**/${PACK}`, (route) => route.fulfill({ status: 404 }), { times: 1 });
  await learner.play('la ducha');
  await learner.isTold("Error while downloading the sound pack: 'Across the Atlantic'");
  expect([await learner.noted('ZORV.soundsVersion'), await learner.noted('ZORV.soundPacks')]).toEqual(['11.17', null]);
  await learner.answers('Retry now');
  await learner.isTold(READY);
  expect(learner.fetched).toEqual([MAIN, PACK]);
});

test('"Download later" ends the whole chain, until the app comes back from the background', async () => {
  const learner = await Listener.onPhone();
  const { page } = learner;
  await learner.servesSmall();
  await page.route(`**/${MAIN}`, (route) => (route.request().method() === 'HEAD' ? route.fallback() : undefined), { times: 2 });
  await learner.play('la ducha');
  await expect.poll(() => learner.fetched).toEqual([MAIN]);
  await learner.answers('Download later');
  await learner.hearsVoice('la ducha');
  await learner.hearsVoice('la ducha');
  expect([learner.fetched, await learner.notice.count()]).toEqual([[MAIN], 0]);

  await page.evaluate(() => ['pause', 'resume'].map((event) => window.phone.emit('App', event)));
  await learner.play('la ducha');
  await learner.isTold(READY);
  expect(learner.fetched).toEqual([MAIN, MAIN, PACK]);
});

test('a learner who ticks the box hears of no failure for 15 days', async () => {
  const learner = await Listener.onPhone({ expectedErrors: FAILED_DOWNLOAD });
  const { page } = learner;
  await page.route('**/*.zip', (route) => route.fulfill({ status: 404 }));
  await learner.play('la ducha');
  await learner.notice.getByRole('checkbox').click();

  await page.clock.setSystemTime(Date.now() + 13 * DAY_MS);
  await Promise.all([page.waitForEvent('console', (line) => line.text().includes('[SoundDownloader]')), learner.play('la ducha')]);
  await learner.notice.waitFor({ state: 'detached' });
  await page.clock.setSystemTime(Date.now() + 16 * DAY_MS);
  await learner.play('la ducha');
  await learner.isTold("We couldn't find the sounds");
  expect(await learner.noted('DO_NOT_ASK_DOWNLOAD_AGAIN')).toBeNull();
});

test('a higher number in the version file causes one download, not one at every start', async () => {
  const { address, dataFolder } = await startServer();
  const versionFile = `${dataFolder}/storage/sounds/es/11.17/sounds/.version.txt`;
  await mkdir(dirname(versionFile), { recursive: true });
  await writeFile(versionFile, '11.2\n');
  const learner = await Listener.onPhone({ address });
  await learner.notes('ZORV.firstLaunch', 'false');
  await learner.servesSmall();
  await learner.play('la ducha');
  await learner.isTold(READY);
  await learner.restarts();
  await learner.isTold(READY);
  expect(learner.fetched).toEqual([MAIN, PACK, MAIN]);

  await learner.restarts();
  const readsFile = () =>
    window.phone.calls.some(({ method, options }) => method === 'readFile' && /version/.test(JSON.stringify(options)));
  await learner.page.waitForFunction(readsFile);
  await learner.hearsFile('la ducha');
  expect([learner.fetched, await learner.notice.count()]).toEqual([[MAIN, PACK, MAIN], 0]);
});

const countKeptFiles = () =>
  new Promise((resolve) => {
    const opening = indexedDB.open('files');
    opening.onsuccess = () => {
      const counting = opening.result.transaction('files').objectStore('files').count();
      counting.onsuccess = () => resolve(counting.result);
    };
  });

test.each(['android', undefined] as const)('a picture that was seen once shows offline (phone: %s)', async (phone) => {
  const before = async (page: Page) => {
    await page.route('**/zorv_content_*', async (route) => {
      const json = await (await route.fetch()).json();
      json.cards.find(({ id }: { id: string }) => `${id}` === '30101').image = 'https://pictures.example/cafe.jpg';
      await route.fulfill({ json });
    });
    await page.route('**/raw/30101/mobile.jpg', (route) => route.fulfill({ path: 'course/pictures/opt/objectiveStudy.jpg' }));
  };
  const { page } = await Learner.open({ phone, path: '#dialog/dialog_190101/audio', before, expectedErrors: /\/api\// });
  const isShown = () => document.querySelector<HTMLImageElement>('.dialog-stage img')?.naturalWidth;
  await page.waitForFunction(isShown);
  // A browser shows it from the server, and keeps it meanwhile.
  if (!phone) await expect.poll(() => page.evaluate(countKeptFiles)).toBe(1);
  await page.route('**/api/**', (route) => route.abort());
  await page.reload();
  await page.locator('.dialog-stage img[src^="blob:"]').waitFor();
  await page.waitForFunction(isShown);
});
