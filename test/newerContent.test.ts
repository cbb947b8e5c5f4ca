import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { type Options, startServer } from './app';
import { Learner } from './Learner';

type Card = { id: string; es?: string; en?: string };

const FOLDERS = { web: 'web/es', android: 'android/es', ios: 'ios/es/sw' };
const shipped = JSON.parse(await readFile('data/content/es/zorv_content_en_es.json', 'utf8'));
/** Later than the file's own date, as when the marker is written by hand. */
const MARKER = `${Number(shipped.export_date) + 60_000}`;

/** Of the first cards that are not known, one is changed, one is removed and one is new. */
const newer = JSON.stringify({
  ...shipped,
  cards: shipped.cards.map((card: Card) => ({
    ...card,
    ...(card.id === '10006' && { es: 'sí, sí' }),
    ...(card.id === '10007' && { id: '10000', es: 'quizás', en: 'maybe' }),
  })),
});

async function openWithPublished(phone: Options['phone'], content: string, prepare?: Options['before']) {
  const { address, dataFolder } = await startServer();
  const folder = join(dataFolder, 'storage/content', FOLDERS[phone ?? 'web']);
  await mkdir(folder, { recursive: true });
  await writeFile(join(folder, 'zorv_content_en_es.json'), content);
  await writeFile(join(folder, 'timestamp.txt'), `${MARKER}\n`);
  const before = async (page: Page) => {
    await page.addInitScript(() => localStorage.setItem('ZORV.firstLaunch', 'false'));
    await prepare?.(page);
  };
  return Learner.open({ address, phone, before, progress: { known: 5 } });
}

async function answer({ page }: Learner, text: string, button: string): Promise<void> {
  const dialog = page.getByRole('dialog').filter({ hasText: text });
  await dialog.getByRole('button', { name: button, exact: true }).click();
  await dialog.waitFor({ state: 'hidden' });
}

async function nextWords(learner: Learner): Promise<string[]> {
  await learner.seesAtHome(5, 'Learn');
  await learner.tap('Learn');
  const words = Object.values(await learner.readStack());
  await learner.arrivesAt('learningStack');
  await learner.page.goBack();
  await learner.arrivesAt('index');
  return words;
}

async function addOwnCard(learner: Learner, word: string): Promise<void> {
  const { page } = learner;
  await page.evaluate('location.hash = "card/new/userCat_800"');
  await page.locator('.panel.active textarea[name="original"]').fill(word);
  await page.locator('.panel.active textarea[name="translation"]').fill('my own');
  // The button moves when the simulated keyboard goes.
  await page.locator(':focus').blur();
  await learner.tap('Save');
  await answer(learner, 'Flashcard saved', 'No');
  await page.waitForURL(/#card\/\d/);
  await page.evaluate('location.hash = "index"');
}

test.each([undefined, 'android', 'ios'] as const)(
  'newer content waits for a yes, keeps progress and own cards, and stays (phone: %s)',
  async (phone) => {
    const learner = await openWithPublished(phone, newer);
    await answer(learner, 'New content', 'No');
    expect(await nextWords(learner)).toEqual(expect.arrayContaining(['sí', 'no']));
    await addOwnCard(learner, 'el ñu');

    await learner.comeBackAfter(2);
    await answer(learner, 'New content', 'Yes');
    await answer(learner, 'Successfully updated', 'Ok');
    const words = await nextWords(learner);
    expect(words).toEqual(expect.arrayContaining(['sí, sí', 'quizás', 'el ñu']));
    expect(words).not.toContain('no');

    // An offer would now stand in the learner's way.
    const checked = learner.page.waitForResponse(/timestamp\.txt/);
    await learner.comeBackAfter(4);
    await checked;
    expect(await nextWords(learner)).toEqual(words);
    expect(await learner.page.getByRole('dialog').count()).toBe(0);
  },
);

test.each([
  ['that is cut off', newer.slice(0, 5000)],
  ['without a card', '{"cards":[],"categories":[]}'],
  ['of the other interface language', await readFile('data/content/es/zorv_content_fr_es.json', 'utf8')],
])('a file %s leaves the old content, and the next start asks again', async (_, content) => {
  const learner = await openWithPublished(undefined, content);
  await answer(learner, 'New content', 'Yes');
  await answer(learner, 'Unable to retrieve', 'Ok');
  expect(await nextWords(learner)).toContain('sí');
  await learner.page.reload();
  await answer(learner, 'New content', 'No');
});

test('an update is offered again in another interface language, which it was not loaded for', async () => {
  const learner = await openWithPublished(undefined, newer);
  await answer(learner, 'New content', 'Yes');
  await answer(learner, 'Successfully updated', 'Ok');
  await learner.page.evaluate(() => localStorage.setItem('ZORV.LNG.LANGUAGE_TRANSLATION', 'fr'));
  await learner.comeBackAfter(2);
  await answer(learner, 'contenu', 'Non');
});

test('the upgrade that calls for it asks at once, however recent the last check', async () => {
  let VERSION = '10.60';
  const record = JSON.parse(await readFile('data/localized.json', 'utf8'));
  const install = (page: Page) =>
    page.context().route('**/data/localized.json', (route) => route.fulfill({ json: { ...record, VERSION } }));
  const learner = await openWithPublished('android', newer, install);
  await answer(learner, 'New content', 'No');
  VERSION = '10.70';
  await learner.page.reload();
  await answer(learner, 'New content', 'Yes');
  await answer(learner, 'Successfully updated', 'Ok');
  expect(await nextWords(learner)).toContain('quizás');
});
