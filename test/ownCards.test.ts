import { expect, test } from 'vitest';
import { answer } from './answer';
import { Learner } from './Learner';
import { setOnline } from './steps';

const field = (learner: Learner, name: string) => learner.screen.locator(`textarea[name="${name}"]`);
const values = (learner: Learner, name: string) =>
  field(learner, name).evaluateAll((all: HTMLTextAreaElement[]) => all.map(({ value }) => value));
const open = ({ page }: Learner, address: string) => page.goto(page.url().replace(/(#.*)?$/, `#${address}`));

/** As spreadsheets on Windows write it. */
async function importFile(learner: Learner, mimeType: string, text: string): Promise<void> {
  await learner.page.getByLabel('Import CSV file').setInputFiles({ name: 'cards', mimeType, buffer: Buffer.from(text, 'latin1') });
  await learner.tap('Import');
}

async function addCategory(learner: Learner, name: string): Promise<void> {
  await learner.tap('Add new category');
  await learner.page.keyboard.type(`${name}\n`);
}

test('the learner makes a card for a missing word and one more, and learns both after a reload', { timeout: 180_000 }, async () => {
  const learner = await Learner.open({ path: '#search' });
  const { page } = learner;
  await page.locator('.search-field').fill('edit gnu');
  await learner.tap(/^Add new flashcard/);
  await learner.sees('Add new flashcard');
  await learner.tap('Swap original/translation');
  await learner.tap('Save');
  await answer(learner, 'Please fill in the required fields', 'Close');
  await field(learner, 'original').and(page.locator(':focus')).fill('ñu');
  await learner.screen.getByText('Translate ñu').waitFor();
  await field(learner, 'moreTxt').fill('100%\n"sí"');
  await learner.screen.locator('.btn-save').evaluate((save: HTMLElement) => [save.click(), save.click()]);
  await page.getByText('Do you want to create another one?').waitFor();
  expect(await learner.screen.locator('.flashcard-content').innerText()).toMatch(/^edit gnu\s+ñu\s+100%\n"sí"\s*$/);
  await answer(learner, 'Flashcard saved', 'Yes');

  await learner.sees('Add new flashcard');
  await field(learner, 'original').fill('la cebra');
  await field(learner, 'translation').fill('the zebra');
  const picture = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>';
  await page.route('https://pictures.example/la%20cebra.png', (route) => route.fulfill({ contentType: 'image/svg+xml', body: picture }));
  await learner.screen.getByLabel('Image URL').fill('https://pictures.example/la cebra.png');
  await learner.tap('Save');
  await answer(learner, 'Flashcard saved', 'No');
  await learner.screen.locator('.cardImage.is-loaded').waitFor();
  expect(page.url()).toContain('#card/90000002/');

  await page.reload();
  await page.locator('#navbar_learn').click();
  expect(await learner.readStack()).toMatchObject({ 'edit gnu': 'ñu', 'the zebra': 'la cebra' });
  // Own cards are spoken, and this browser has no voices.
  await page.addLocatorHandler(page.getByText('has no Spanish voice'), () => answer(learner, 'has no Spanish voice', 'Ok'));
  await learner.tap('Learn these cards (5)');
  await learner.arrivesAt('learn');
  await page.keyboard.press('ArrowUp');
  await learner.startStep('(5) Self-assessment');
  const asked = await learner.study('Good');
  await page.getByRole('dialog').getByRole('button', { name: 'Yes' }).click();
  asked.push(...(await learner.study('Good', 'Good', 'Good', 'Good')));
  await learner.sees('End');
  expect(asked).toEqual(expect.arrayContaining(['edit gnu', 'the zebra']));
  await open(learner, 'card/90000002');
  await learner.screen.getByText("You're learning this flashcard").waitFor();
});

test('on an iPhone the details open their links and the report, and offline they say why not', async () => {
  const learner = await Learner.open({
    phone: 'ios',
    path: '#card/17076',
    before: (page) => page.addInitScript(() => localStorage.setItem('ZORV.soundsVersion_es', '11.17')),
  });
  const { page } = learner;
  const opened = () =>
    page.evaluate(() =>
      window.phone.calls.flatMap(({ method, options }) => (method === 'openInWebView' ? (options as { url: string }).url : [])),
    );
  await learner.tap(/^Tatoeba/);
  await learner.tap('Report an error');
  await expect.poll(opened).toEqual([expect.stringContaining('%C3%A1guila'), expect.stringMatching(/contactForm.*card_id%22:17076/)]);

  await setOnline(learner, false);
  for (const name of [/^Tatoeba/, 'Report an error']) {
    await learner.tap(name);
    await answer(learner, 'internet connection', 'Ok');
  }
  expect(await opened()).toHaveLength(2);
});

test('from a review the learner marks and corrects a card, and the session shows the new text', async () => {
  const learner = await Learner.open({ path: '#learn/review', progress: { known: 3, due: 3 } });
  const { page } = learner;
  await learner.question();
  await learner.tap('Flip the card');
  await learner.tap('Card details');
  await learner.tap('Favorite');
  await learner.screen.getByRole('button', { pressed: true }).waitFor();
  await learner.screen.getByText('Report an error').waitFor();
  await learner.tap('Edit');
  await field(learner, 'translation').fill('my own words');
  await learner.screen.getByLabel('Keep original sound?').uncheck();
  await learner.tap('Save');
  await answer(learner, 'will lose its recorded sound', 'Yes');
  await learner.screen.getByText("You've changed this flashcard").waitFor();
  expect(await learner.screen.getByText('Report an error').count()).toBe(0);
  expect(await learner.screen.getByRole('button', { pressed: true }).count()).toBe(1);
  await page.goBack();
  await expect.poll(() => learner.question()).toBe('my own words');

  // A card that is taken out of learning leaves the session.
  await learner.tap('Flip the card');
  // Its text is spoken now, and this browser has no voices. The notice lies over the card whenever it comes.
  await answer(learner, 'has no Spanish voice');
  await learner.tap('Card details');
  await learner.tap(/You're learning this flashcard/);
  await answer(learner, "I don't want to learn", 'Yes');
  await expect.poll(() => learner.question()).not.toBe('my own words');
});

test('an untouched form writes nothing, and no address moves a card or names one that is not there', async () => {
  const learner = await Learner.open({ path: '#card/17076/edit/userCat_800' });
  await expect.poll(() => values(learner, 'original')).toEqual(['el águila (f.)']);
  await learner.tap('Save');
  await learner.screen.getByText('Report an error').waitFor();
  await learner.tap('(f.)');
  await learner.arrivesAt('page');

  await open(learner, 'card/17076/edit/userCat_800');
  await field(learner, 'translation').fill('the big bird');
  await learner.tap('Save');
  await learner.screen.getByRole('link', { name: '(f.)' }).waitFor();
  await open(learner, 'explore/3/200820');
  await learner.screen.getByText('the big bird').waitFor();

  for (const [address, what] of [
    ['card/nothing', 'flashcard'],
    ['userCategory/edit/200820', 'category'],
    ['card/190301/edit', 'flashcard'],
  ] as const) {
    await open(learner, address);
    await learner.screen.getByText(`I can’t find this ${what}.`).waitFor();
  }
});

test('no tab and no Back leaves a typed text without a question, and an empty form is left at once', async () => {
  const learner = await Learner.open({ phone: 'android' });
  const { page } = learner;
  await learner.seesAtHome(0, 'Learn');
  for (const [address, panel, selector] of [
    ['flashcards/advanced', 'advanced-flashcards', 'textarea[name="translation"]'],
    ['card/17076/edit/userCat_800', 'card', 'textarea[name="translation"]'],
    ['userCategory/new/userCat_800', 'userCategory', '.categoryName'],
  ] as const) {
    await learner.goTo(address);
    await learner.arrivesAt(panel);
    await page.getByLabel('Back').click();
    await learner.arrivesAt('index');

    await learner.goTo(address);
    const typed = learner.screen.locator(selector).first();
    await typed.fill('my own words');
    const ways = {
      tab: () => page.locator('#navbar_explore').click(),
      back: () => page.getByLabel('Back').click(),
      phone: () => page.evaluate(() => window.phone.emit('App', 'backButton')),
    };
    for (const leave of Object.values(ways)) {
      await leave();
      await answer(learner, 'Unsaved changes', 'No');
    }
    expect(await typed.inputValue()).toBe('my own words');
    await ways.phone();
    await answer(learner, 'Unsaved changes', 'Yes');
    await learner.arrivesAt('index');
  }
});

test('the learner imports a file into a new category, renames that, and finds the cards in it after a reload', async () => {
  const learner = await Learner.open({ path: '#flashcards/advanced', size: 'wide' });
  const { page } = learner;
  const originals = ['el niño', 'sí; claro', '<img src=data:x onerror=alert(1)>año'];
  await importFile(learner, 'text/csv', `el niño;the child\r\n"sí; claro";yes\r\n${originals[2]};year<i id=modalContainer></i>\r\n;\r\n`);
  await expect.poll(() => values(learner, 'original')).toEqual(originals);
  await importFile(learner, 'text/csv', 'a;b\n'.repeat(34_000));
  await learner.screen.getByText('Your own cards have room for 20 MB').waitFor();
  await importFile(learner, 'text/csv', 'a;b;c\n');
  await page.getByRole('dialog').filter({ hasText: 'The file must be in CSV format!' }).getByRole('link').click();
  await answer(learner, 'Unsaved changes', 'Yes');
  await learner.arrivesAt('page');
  await page.goBack();
  await addCategory(learner, 'Q&A <"1">');
  await expect.poll(() => learner.screen.locator('option:checked').allTextContents()).toEqual(Array(4).fill('Q&A <"1">'));
  await addCategory(learner, 'Q&A <"1">');
  await page.getByText('You already have a category with this name: Q&A <"1">').waitFor();
  expect(await values(learner, 'original')).toEqual(originals);

  await learner.tap('One more flashcard');
  await learner.screen.locator('.btn-save').click();
  await answer(learner, 'Please fill in the required fields', 'Close');
  await learner.tap('Remove the last flashcard');
  await learner.screen.locator('.btn-save').click();
  await answer(learner, 'Your flashcards are saved', 'Ok');
  await learner.arrivesAt('index');

  await open(learner, 'explore/1/userCat_800');
  await learner.tap(/^Q&A/);
  await learner.tap('Rename the category');
  const name = learner.screen.locator('.categoryName:focus');
  expect(await name.inputValue()).toBe('Q&A <"1">');
  await name.fill('Class & trip');
  await learner.tap('Save');
  await learner.sees('Class & trip');
  await page.reload();
  await learner.sees('Class & trip');
  const rows = learner.screen.locator('.cardlist-element[data-state="is-tolearn"] h2');
  await expect.poll(() => rows.allInnerTexts()).toEqual(originals);
  await learner.tap(/año/);
  await learner.screen.locator('.card.answer').getByText(originals[2]!).waitFor();
  expect(await learner.screen.locator('.flashcard-content :is([id], img)').count()).toBe(0);
});

test('a save that the browser refuses is told and keeps the form, and the next try makes one card', async () => {
  const learner = await Learner.open({ path: '#card/new/200820/ñu', expectedErrors: /could not/ });
  const { page } = learner;
  await field(learner, 'translation').fill('gnu');
  const repair = await page.evaluateHandle(() => {
    const { put } = IDBObjectStore.prototype;
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('Full', 'QuotaExceededError');
    };
    return () => void Object.assign(IDBObjectStore.prototype, { put });
  });
  await learner.tap('Save');
  await learner.screen.getByText('I couldn’t save this.').waitFor();
  await page.getByRole('dialog').getByRole('button').click();
  await repair.evaluate((run) => run());
  await learner.tap('Save');
  await answer(learner, 'Flashcard saved', 'No');

  await open(learner, 'explore/1/userCat_800');
  await page.reload();
  await expect.poll(() => learner.screen.locator('.cardlist-element h2').allInnerTexts()).toEqual(['ñu']);
});
