import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openApp } from './app';
import { Learner } from './Learner';
import { reminders } from './steps';

// As text, or the test runner would take the import for one of its own.
const changeLanguage = (page: Page, code: string) =>
  page.evaluate(
    `import('/app/utils/localization/Localization.ts').then(({ Localization }) => Localization.changeTranslationLanguage('${code}'))`,
  );
const progress = (page: Page) =>
  page.evaluate<object[]>(
    `import('/app/utils/database/DBSQL.ts').then(async ({ DBSQL }) => (await DBSQL.database.run('SELECT * FROM card_stat')).rows)`,
  );
const stack = (page: Page) => page.locator('#learningStack.active .learning-stack-lst');

/** The failures that these tests bring about are logged. */
async function withholdStrings(page: Page): Promise<void> {
  page.removeAllListeners('console');
  await page.route('**/string_*', (route) => route.fulfill({ body: '{"cut off' }));
}

test.each([undefined, 'android'] as const)('the cards follow a change of language, and the progress stays (phone: %s)', async (phone) => {
  const page = await openApp({ development: true, phone, path: '#learn/stack' });
  await stack(page).getByText('thank you').click();
  await page.getByText('Set aside').waitFor();
  await page.getByRole('link', { name: 'Learn these cards' }).click();
  await page.locator('#learn.active:not(.animation-active)').waitFor();
  const before = await progress(page);
  expect(before).not.toEqual([]);

  // The French cards arrive only once the app says that it is busy.
  await page.route('**/zorv_content_fr_*', async (route) => {
    await page.locator('#busy').getByText('chargement').waitFor();
    await route.continue();
  });
  await changeLanguage(page, 'fr');
  await page.unrouteAll();

  expect(await progress(page)).toEqual(before);
  expect(new URL(page.url()).searchParams.get('translation')).toBe(phone ? null : 'fr');
  await page.locator('footer').getByText('Apprendre').waitFor();
  await page.goBack();
  await stack(page).getByText('au revoir').waitFor();

  await page.reload();
  await stack(page).getByText('au revoir').waitFor();
  expect(await progress(page)).toEqual(expect.arrayContaining(before));
});

test('without its texts a running app keeps its language, and a starting one says what is wrong', async () => {
  const page = await openApp({ development: true });
  await page.locator('footer').getByText('Home').waitFor();
  await withholdStrings(page);
  await expect(changeLanguage(page, 'fr')).rejects.toThrow();
  await page.locator('footer').getByText('Learn').click();
  await stack(page).getByText('goodbye').waitFor();

  await page.reload();
  await page.getByText('KavaTrilo can’t start.').waitFor();
  await page.unrouteAll();
  await page.getByRole('button', { name: 'Try again' }).click();
  await stack(page).getByText('goodbye').waitFor();
});

test('reminders and first-use tips follow the language that is chosen in the settings', async () => {
  const variables = { isLocalNotificationsActivated: 'true' };
  const learner = await Learner.open({ phone: 'android', tips: true, progress: { known: 12, due: 2, days: 3, variables } });
  const { page } = learner;
  const tip = (text: string) => page.locator('.tip').getByText(text).waitFor();
  await learner.goTo('learn/stack');
  await tip('Here is the list of flashcards');
  await expect.poll(() => reminders(learner)).toContainEqual(expect.stringContaining('You only have 2 flashcards'));

  await learner.goTo('config');
  await page.getByLabel('preferred language').selectOption('fr');
  await learner.arrivesAt('index');
  await expect.poll(() => reminders(learner)).toContainEqual(expect.stringContaining('Révise tes cartes'));
  await learner.goTo('learn/stack');
  await tip('Change de niveau ici.');
});
