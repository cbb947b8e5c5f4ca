import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { answer } from './answer';
import type { Options } from './app';
import { goOffline } from './goOffline';
import { Learner } from './Learner';
import { reminders, setOnline } from './steps';

const PASSWORD = 'contraseña: 5ecre7';

const hashOf = ({ page }: Learner) => new URL(page.url()).hash;
const stored = ({ page }: Learner, name: string) => page.evaluate((key) => localStorage.getItem(key), name);
const chosen = (learner: Learner) => learner.screen.locator('.selected-list');
const asked = ({ page }: Learner, method: string) =>
  page.evaluate((name) => window.phone.calls.filter((one) => one.method === name).length, method);

const [columns, ...rows] = readFileSync('course/cards.tsv', 'utf8')
  .split('\n')
  .map((line) => line.split('\t'));
const levelOf = (id: string | null) => Number(rows.find((row) => row[columns!.indexOf('id')] === id)![columns!.indexOf('level')]);

/** By keyboard, with nothing written. Answers the levels of the cards that were asked. */
async function takeTest(learner: Learner, key: '0' | '3', cards: number): Promise<number[]> {
  const levels = [];
  while (levels.length < cards) {
    await learner.screen.locator('.flashcard-actions > .front:not([inert])').waitFor();
    levels.push(levelOf(await learner.screen.locator('.is-current .front').getAttribute('data-id')));
    await learner.page.keyboard.press('Enter');
    await learner.screen.locator('.flashcard-actions > .back:not([inert])').waitFor();
    await learner.page.keyboard.press(key);
  }
  return levels;
}

async function createAccount(learner: Learner): Promise<void> {
  await learner.screen.locator('.accountEmail').fill(`ana-${randomUUID()}@school.example`);
  await learner.screen.getByRole('checkbox').check();
  await learner.screen.locator('.account-password').fill(PASSWORD);
  await learner.page.keyboard.press('Enter');
}

test.each(['android', 'ios'] as const)(
  'a first start on %s leads in French through each page to an account and five cards',
  async (phone) => {
    const learner = await Learner.open({ phone, firstStart: true });
    await learner.tap(phone === 'ios' ? 'I speak English' : 'French');
    if (phone === 'ios') {
      await learner.page.getByRole('combobox').selectOption('fr');
      await answer(learner, 'preferred language', 'Ok');
    }
    expect(await asked(learner, 'hide')).toBeGreaterThan(0);
    expect(await learner.page.locator('#mainFooter').isVisible()).toBe(false);
    await learner.pass(['Je parle', 'Suivant'], ['¡Hola!', 'Suivant']);
    await learner.screen.locator('.choice-speak').click();
    await learner.tap('Suivant');
    await learner.screen.getByText('15 minutes').click();
    const placeOfBack = () => learner.screen.locator('.back-wizard').boundingBox();
    const before = (await placeOfBack())!;
    await learner.tap('Suivant');
    await learner.reads(/zéro/);
    // A second tap there must not lead back.
    expect(await placeOfBack()).toEqual(before);
    await learner.pass([/zéro/, /zéro/], [/leçon/, 'Suivant'], ['Un petit rappel', phone === 'ios' ? 'Continuer' : 'Suivant']);
    await learner.screen.locator('img[src$="objectiveSpeak.jpg"]').waitFor();
    await learner.tap('Suivant');
    await createAccount(learner);
    await learner.page.getByRole('dialog').getByRole('button').click();
    await learner.arrivesAt('index');
    expect(await learner.page.locator('a[href^="#startwizard"]:visible').count()).toBe(0);
    await learner.tap('Apprendre');
    expect(Object.keys(await learner.readStack())).toHaveLength(5);
    await expect.poll(() => reminders(learner)).toContainEqual(expect.stringMatching(/^Tes premières cartes/));

    await learner.page.goto(learner.page.url().replace(/#.*/, ''));
    await learner.arrivesAt('index');
  },
);

test('a browser starts at home, whose link leads through the test to cards of the level found', async () => {
  const learner = await Learner.open({ size: 'wide' });
  await learner.tap('Choose my goal and level first');
  await learner.pass(['I speak', 'Next'], ['¡Hola!', 'Next'], ['travel', 'Next'], ['a coffee', 'Next'], ['already know', /find my level/]);
  expect(await takeTest(learner, '3', 9)).toEqual([4, 4, 4, 7, 7, 7, 8, 8, 8]);
  await learner.pass(['Intermediate B2', 'Next']);
  await learner.reads('four small steps');
  expect(await learner.screen.locator('iframe, .dots').count()).toBe(0);
  await learner.pass(['four small steps', 'Next'], ['can’t remind you', 'Next'], ['going to like this', 'Next'], ['Last step', /^Skip/]);
  expect(await stored(learner, 'ZORV.firstLaunch')).toBe(null);
  await answer(learner, 'Without an account', 'Yes');
  await learner.seesAtHome(0, 'Learn');
  expect(await learner.screen.getByText('Choose my goal').count()).toBe(0);
  await learner.tap('Learn');
  const words = Object.values(await learner.readStack());
  const ofLevel9 = rows.filter((row) => row[columns!.indexOf('level')] === '9').flat();
  expect(words.filter((word) => !ofLevel9.includes(word))).toEqual([]);
});

const retake: Options = {
  path: '#startwizard/after/37/40/config',
  before: (page) => page.addInitScript(() => localStorage.setItem('memorizedScreen', 'config')),
};

test.each(['Done', 'the list'])('a retake returns to the settings by %s, and Back leads on from there', async (way) => {
  const learner = await Learner.open({ phone: way === 'Done' ? 'ios' : undefined });
  await learner.seesAtHome(0, 'Learn');
  await learner.goTo('config');
  await learner.tap('Take level test');
  expect(await takeTest(learner, '0', 6)).toEqual([4, 4, 4, 1, 1, 1]);
  await learner.pass(['Beginner A1', way === 'Done' ? way : /myself/]);
  if (way !== 'Done') await learner.screen.locator('[data-level="2"] button').click();
  await learner.arrivesAt('config');
  expect(await stored(learner, 'memorizedScreen')).toBe('false');
  await learner.page.getByLabel('Back').click();
  await learner.arrivesAt('index');
  await learner.page.evaluate('location.hash = "startwizard/after/34"');
  await learner.screen.locator(`.selected[data-level="${way === 'Done' ? 0 : 2}"]`).waitFor();
});

test('answers are made by keyboard, and are there after Back and after a reload', async () => {
  const learner = await Learner.open({ path: '#startwizard/after/10' });
  const press = async (...keys: string[]) => {
    for (const key of keys) await learner.page.keyboard.press(key);
  };
  await learner.reads('travel');
  await press('Tab', 'ArrowDown', 'ArrowDown', 'Tab', 'Tab', 'Tab', 'Enter');
  await learner.reads('a coffee');
  await press('Tab', 'ArrowDown');
  await learner.reads('The key is to be consistent');
  await press('ArrowDown');
  await learner.pass(['your Spanish will grow fast', 'Next'], ['already know', 'Back']);
  await expect.poll(() => chosen(learner).innerText()).toContain('15 minutes');
  await learner.page.reload();
  await learner.pass(['a coffee', 'Back']);
  await expect.poll(() => chosen(learner).innerText()).toContain('business');
});

test('Skip leads to the account, and a failed sync is its one result', async () => {
  const before = (page: Page) => page.route('**/appsync', (route) => route.fulfill({ status: 500 }));
  const learner = await Learner.open({ phone: 'ios', firstStart: true, before, expectedErrors: /500/ });
  await learner.pass(['want to learn', 'Next'], ['¡Hola!', 'Skip']);
  await answer(learner, 'Are you sure?', 'Yes');
  await learner.reads('Last step');
  await learner.screen.locator('.account-password').fill(PASSWORD);
  await learner.pass(['Last step', /Log in$/], ['Log in with e-mail', 'Back'], ['Last step', 'Terms of use']);
  await learner.screen.locator('.wizard-text').waitFor();
  await learner.tap('Back');
  await expect.poll(() => learner.screen.locator('.account-password').inputValue()).toBe(PASSWORD);
  expect(await stored(learner, 'ZORV.firstLaunch')).toBe(null);
  await createAccount(learner);
  await answer(learner, 'Synchronization failed', 'Ok');
  await learner.arrivesAt('index');
  expect([await learner.page.getByRole('dialog').count(), await stored(learner, 'userEmail')]).toEqual([
    0,
    expect.stringContaining('ana-'),
  ]);
});

test.each([
  ['the wizard', 'startwizard/after/59', 'startwizard/after/50', 'startwizard/after/59'],
  ['the account’s own screen', 'accountSetup/link/noSkip', 'page/1646875', undefined],
])('a password typed in %s is there after the next page, and gone once the learner has been at home', async (_, form, next, again) => {
  const learner = await Learner.open();
  await learner.seesAtHome(0, 'Learn');
  const password = learner.screen.locator('.account-password');
  await learner.goTo(form);
  await password.fill(PASSWORD);
  await learner.goTo(next);
  await password.waitFor({ state: 'detached' });
  await learner.page.goBack();
  await expect.poll(() => password.inputValue()).toBe(PASSWORD);

  await learner.goTo(next);
  await password.waitFor({ state: 'detached' });
  await learner.goTo('index');
  await learner.arrivesAt('index');
  if (again) await learner.goTo(again);
  else await learner.page.evaluate('history.go(-2)');
  expect(await password.inputValue()).toBe('');
});

test('an iPhone offers the courses of the build, keeps its own when a switch fails, and walks on in French', async () => {
  const learner = await Learner.open({ phone: 'ios', firstStart: true });
  const { page } = learner;
  await learner.reads('want to learn');
  expect(await page.locator('.choose-app-lang .language-name').allInnerTexts()).toEqual(['Spanish', 'French']);
  await setOnline(learner, false);
  await learner.tap('French');
  await answer(learner, 'internet connection', 'Ok');
  await expect.poll(() => chosen(learner).getAttribute('data-lang')).toBe('es');

  await setOnline(learner, true);
  await learner.tap('French');
  await page.locator('body.fr').waitFor();
  await learner.pass(['want to learn', 'Next'], ['Bonjour', 'Back']);
  await expect.poll(() => chosen(learner).getAttribute('data-lang')).toBe('fr');
  await learner.pass(
    ['want to learn', 'Next'],
    ['Bonjour', 'Next'],
    ['travel', 'Next'],
    ['a coffee', 'Next'],
    ['some French', /choose my level/],
  );
  await learner.screen.locator('[data-level="1"] button').click();
  await learner.pass(['four small steps', 'Next'], ['nudge', 'No, thanks'], ['going to like this', 'Next']);
  await learner.reads('Last step');
  expect(await asked(learner, 'schedule')).toBe(0);
});

test('an iPhone offers the course that is made for an objective, if the build has it', async () => {
  const before = (page: Page) =>
    page.route('**/data/localized.json*', async (route) => {
      const record = await (await route.fetch()).json();
      await route.fulfill({ json: { ...record, BUILT_COURSES: [...record.BUILT_COURSES, 'es-vorl'] } });
    });
  const learner = await Learner.open({ phone: 'ios', path: '#startwizard/after/10', before, expectedErrors: /es-vorl/ });
  await learner.screen.locator('.choice-exam').click();
  await learner.screen.locator('.choice-business').click();
  await answer(learner, 'made for work: Business Spanish', 'Ok');
  // Its files are not there.
  await answer(learner, "couldn't switch", 'Ok');
  expect([hashOf(learner), await chosen(learner).getAttribute('data-objective')]).toEqual(['#startwizard/after/10', 'business']);
});

test('a language that cannot be loaded is reported, and the old one stays', async () => {
  const before = (page: Page) => page.route('**/string_fr.json*', (route) => route.abort());
  const learner = await Learner.open({ path: '#startwizard/after/0', before, expectedErrors: /string_fr/ });
  await learner.tap('French');
  await answer(learner, "couldn't load this language", 'Ok');
  expect(await chosen(learner).getAttribute('data-lang')).toBe('en');
  await learner.pass(['I speak', 'Next']);
  await learner.reads('A few words a day');
});

test('a route that finds no page ends the wizard, and the back button leaves the app from the first', async () => {
  const learner = await Learner.open({ phone: 'android', firstStart: true });
  await learner.reads('I speak');
  await learner.page.evaluate(() => window.phone.emit('App', 'backButton'));
  await expect.poll(() => asked(learner, 'exitApp')).toBe(1);
  await learner.page.evaluate('location.hash = "startwizard/after/60"');
  await learner.arrivesAt('index');
  expect(await stored(learner, 'ZORV.firstLaunch')).toBe('false');
});

test('a page that cannot be read has a retry, a test without cards leads to the list, and reminders stay off', async () => {
  const learner = await Learner.open({ phone: 'android', development: true, expectedErrors: /could not be prepared/ });
  const { page } = learner;
  await learner.seesAtHome(0, 'Learn');
  await page.evaluate(`(async () => {
    await (await import('/app/utils/native/Notifications.ts')).Notifications.desactivate();
    await (await import('/app/utils/database/DBSQL.ts')).DBSQL.batch([["UPDATE card SET tags = NULL WHERE tags LIKE '%test_level%' AND level <> 4"]]);
    const { Content } = await import('/app/models/Content.ts');
    const { fetch } = Content;
    Content.fetch = () => ((Content.fetch = fetch), Promise.reject(new Error('locked')));
    phone.calls.length = 0;
    location.hash = 'startwizard/after/37';
  })()`);
  await learner.reads('couldn’t load this screen');
  expect(await asked(learner, 'hide')).toBe(1);
  await learner.screen.getByRole('button').click();
  await learner.screen.locator('.selected[data-level="0"]').waitFor();
  expect(hashOf(learner)).toBe('#startwizard/after/34');
  expect(await page.evaluate(`import('/app/utils/native/Notifications.ts').then(({ Notifications }) => Notifications.isActivated())`)).toBe(
    false,
  );
});

test('the level screen has the objective changed, and a first session makes the wizard needless', async () => {
  const learner = await Learner.open({ progress: { known: 1, due: 1 } });
  await learner.tap('Practice');
  await learner.study('Good');
  await expect.poll(() => stored(learner, 'ZORV.firstLaunch')).toBe('false');
  await learner.page.evaluate('location.hash = "learn/changelevel"');
  await learner.screen.locator('.change-learning-objective').click();
  await learner.screen.getByText('prepare for an exam').click();
  await learner.tap('Save');
  await learner.screen.locator('.selected-learning-objective').getByText('prepare for an exam').waitFor();
});

test('the tips of the level test come once each, and leave the question and the written letters in sight', async () => {
  const learner = await Learner.open({ phone: 'android', tips: true, ...retake });
  const { page } = learner;
  const tip = page.locator('.tip');
  await tip.getByText('using the letters provided').waitFor();
  const [bubble, question] = [await tip.boundingBox(), await page.locator('.is-current .front .card.question').boundingBox()];
  expect(bubble!.y + bubble!.height).toBeLessThan(question!.y + 2);
  await learner.tap('Flip the card');
  await tip.getByText('Compare with your answer').waitFor();
  await learner.tap('Correct');
  await tip.getByText('try to guess').waitFor();
  await takeTest(learner, '3', 2);
  await learner.screen.locator('.flashcard-actions > .front:not([inert])').waitFor();
  expect(await tip.count()).toBe(0);
});

test("an iPhone's browser moves on from the language page, and offline the lesson's page is left out", async () => {
  const userAgent = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Version/17.0 Mobile/15E148 Safari/604.1';
  const before = (page: Page) => page.addInitScript((value) => Object.defineProperty(navigator, 'userAgent', { value }), userAgent);
  const learner = await Learner.open({ path: '#startwizard/after/0', before });
  await learner.pass(['I speak', 'Next'], ['¡Hola!', 'Next'], ['travel', 'Next'], ['a coffee', 'Next']);
  await goOffline(learner.page);
  await learner.pass(['already know', /from zero/]);
  await learner.reads('can’t remind you');
});

test('a browser that stores nothing any more still gets through the test and the list of levels', async () => {
  const learner = await Learner.open({ ...retake, expectedErrors: /was not stored/ });
  await learner.screen.locator('.level-test').waitFor();
  await learner.page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('Full', 'QuotaExceededError');
    };
  });
  await learner.page.addLocatorHandler(learner.page.getByRole('dialog'), (dialog) => dialog.getByRole('button').click());
  await takeTest(learner, '3', 9);
  await learner.pass(['Intermediate B2', /myself/]);
  await learner.screen.locator('[data-level="2"] button').click();
  await learner.arrivesAt('config');
});
