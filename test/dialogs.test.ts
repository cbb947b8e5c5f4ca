import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { Learner } from './Learner';

const THE_USUAL = '#dialog/dialog_190101';

type Watched = { heard: string[]; player: HTMLAudioElement; locks: number };

/** Notes the recordings that start, and the locks that keep the screen on. */
const watch = (page: Page) =>
  page.addInitScript(() => {
    const watched = Object.assign(window, { heard: [], locks: 0 }) as unknown as Watched;
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      watched.player = this;
      watched.heard.push(this.src.replace(/.*_|\.mp3/g, ''));
      return play.call(this);
    };
    navigator.wakeLock.request = async () => {
      watched.locks++;
      return { release: async () => void watched.locks-- } as WakeLockSentinel;
    };
  });

const heard = (page: Page) => page.evaluate(() => (window as unknown as Watched).heard);
const isSilent = (page: Page) => page.evaluate(() => (window as unknown as Watched).player.paused);
const locks = (page: Page) => page.evaluate(() => (window as unknown as Watched).locks);
const line = (page: Page, index: number) => page.locator(`#dialog [data-index="${index}"]`);
const onStage = (page: Page) => page.locator('#dialogContent').innerText();

test('"The usual" is played through its four steps, and a line is chosen', { timeout: 120_000 }, async () => {
  const learner = await Learner.open({ path: '#dialog', before: watch });
  const { page } = learner;
  const nextStep = async (title: string) => {
    await expect.poll(() => page.locator('#dialogSteps.active .selected').innerText()).toBe(title);
    await learner.tap('Next');
    await learner.sees('The usual');
  };

  await learner.tap(/The usual/);
  await nextStep('Listen');
  expect(await heard(page)).toEqual([]);
  await learner.tap('Play');
  await line(page, 1).waitFor();
  await learner.tap('Pause');
  expect([await isSilent(page), await onStage(page)]).toEqual([true, expect.stringMatching(/^\s*(Camarera|Pablo)\s*$/)]);
  await learner.tap('Play');
  await page.locator('.dialog-stage img[src$="glass-of-milk.svg"]').waitFor({ timeout: 60_000 });
  await page.locator('.is-ended .btn-play').waitFor({ timeout: 60_000 });
  const lines = await heard(page);
  expect([lines.length, [...new Set(lines)]]).toEqual([12, Array.from({ length: 11 }, (_, index) => `${30101 + index}`)]);
  await page.locator('.dialog-stage img[src$="hot-beverage.svg"]').waitFor();
  await learner.tap('Finish this step');

  await nextStep('Listen and read');
  await expect.poll(() => onStage(page)).toBe('Nueve de la mañana, un café muy lleno.');
  await learner.tap('Finish this step');
  await nextStep('Listen with the translation');
  await expect.poll(() => onStage(page)).toBe('Nine in the morning, a very full café.');
  await learner.tap('Finish this step');

  await nextStep('Choose your lines');
  await learner.tap('¿Grande o pequeño?');
  await line(page, 3).getByText('Large or small?').waitFor();
  await line(page, 2).locator('.dialog-element-state').click();
  await line(page, 2).locator('.is-tolearn').waitFor();
  expect([(await heard(page)).slice(12), await isSilent(page)]).toEqual([['30104'], true]);
  await learner.tap('Finish this step');
  await learner.tap('Done');
  await learner.arrivesAt('index');

  await page.goto(page.url().replace(/#.*/, '#learn/stack'));
  await page.reload();
  await page.locator('#learningStack').getByText('Un café con leche, por favor.').waitFor();
});

test('a step that was heard again leaves nothing in the way back', async () => {
  const learner = await Learner.open({ path: '#dialog' });
  await learner.tap(/The usual/);
  for (const step of ['Next', 'Listen', 'Listen']) {
    await learner.arrivesAt('dialogSteps');
    await learner.tap(step);
    await learner.tap('Finish this step');
  }
  for (const hash of [/steps\/audio$/, /#dialog$/]) {
    await learner.arrivesAt('dialogSteps');
    await learner.page.getByLabel('Back').click();
    await learner.page.waitForURL(hash);
  }
});

test('a dialog that is still to be earned does not open', async () => {
  const learner = await Learner.open({ path: '#dialog' });
  await learner.page.locator('#dialogList .bonusLocked', { hasText: 'The guest in room 12' }).click();
  await learner.page.getByRole('dialog').waitFor();
  expect(learner.page.url()).toMatch(/#dialog$/);
});

test('a player that is left falls silent and lets the screen sleep, and works in full when it comes back', async () => {
  const learner = await Learner.open({ path: `${THE_USUAL}/chooseCard`, before: watch });
  const { page } = learner;
  await learner.tap('Play');
  expect(await locks(page)).toBe(1);
  await page.locator('.btn-help').click();
  await learner.arrivesAt('page');
  expect([await isSilent(page), await locks(page)]).toEqual([true, 0]);

  await page.goBack();
  await learner.tap('Sí. Mañana, lo mismo.');
  await learner.tap('Play');
  await page.locator('.is-ended .btn-play').waitFor();
  expect([await page.locator('.is-playing').getAttribute('data-index'), await locks(page)]).toEqual(['0', 1]);
});

test('an iPhone that has no recording says so and goes home', async () => {
  const learner = await Learner.open({
    phone: 'ios',
    path: '#dialog/dialog_190102/audio',
    before: (page) => page.route('**/es_30201.mp3', (route) => route.fulfill({ status: 404 })),
    expectedErrors: /es_30201/,
  });
  await learner.tap('Play');
  await learner.page.getByRole('dialog').getByText("aren't available with the synthetic voice").waitFor();
  await learner.arrivesAt('index');
  expect(await learner.page.getByRole('dialog').isVisible()).toBe(false);
});

test('on an Android phone no voice takes over a line whose shipped recording fails', async () => {
  const learner = await Learner.open({
    phone: 'android',
    path: `${THE_USUAL}/audioOST`,
    before: (page) => watch(page).then(() => page.route('**/es_30102.mp3', (route) => route.fulfill({ body: 'no sound' }))),
  });
  const { page } = learner;
  await learner.tap('Play');
  await line(page, 1).waitFor();
  await page.locator('.btn-play').waitFor();
  const spoken = await page.evaluate(() => window.phone.calls.filter(({ method }) => method === 'speak'));
  expect([await heard(page), spoken]).toEqual([['30101', '30102'], []]);
});

test('an address without lines says so', async () => {
  const learner = await Learner.open({ path: '#dialog/nothing/audio' });
  await learner.page.getByText('This dialogue has no lines.').waitFor();
  await learner.page.keyboard.press(' ');
  await learner.tap('Dialogues');
  await learner.arrivesAt('dialogList');
});
