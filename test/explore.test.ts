import { expect, test } from 'vitest';
import { Learner } from './Learner';

const rows = ({ page }: Learner) => page.locator('.panel.active .cardlist-element');
const states = (learner: Learner) => rows(learner).evaluateAll((all) => all.map(({ dataset }) => dataset.state));
const row = ({ page }: Learner, name: string) => page.locator('.panel.active .row', { hasText: name });

async function walk(learner: Learner, ...names: string[]): Promise<void> {
  for (const name of names) {
    await learner.tap(new RegExp(`^${name}`));
    await expect.poll(() => learner.page.locator('#pageTitle').textContent()).toContain(name);
  }
}

async function goBack(learner: Learner, panel: string): Promise<void> {
  await learner.page.goBack();
  await learner.arrivesAt(panel);
}

test('the learner hears a card, chooses two, sees them counted, and finds them in the stack after a reload', async () => {
  const learner = await Learner.open({ path: '#explore' });
  const { page } = learner;
  await walk(learner, 'Vocabulary', 'First contact', 'Greetings');
  const [first, second] = [rows(learner).nth(3), rows(learner).nth(9)];
  const sound = page.waitForRequest(new RegExp(`es_${await first.getAttribute('data-id')}.mp3`));
  await first.getByLabel('Listen').click();
  await sound;
  for (const card of [first, second]) {
    await card.getByLabel('learn this flashcard').click();
    await card.getByText('In your learning stack').waitFor();
  }
  const chosen = [await first.locator('h2').innerText(), await second.locator('h2').innerText()];

  await goBack(learner, 'explore2');
  await expect.poll(() => row(learner, 'Greetings').locator('.meter-wrap').textContent()).toMatch(/^2\/\d+$/);
  await page.reload();
  await page.locator('#navbar_learn').click();
  expect(
    Object.values(await learner.readStack())
      .slice(0, 2)
      .sort(),
  ).toEqual(chosen.sort());
});

test('the learner leaves the stack to choose a card, and the stack has it on the way back', async () => {
  const learner = await Learner.open({ path: '#learn/stack' });
  const offered = Object.values(await learner.readStack());
  await learner.page.evaluate('location.hash = "explore/1/200110"');
  await learner.arrivesAt('explore1');
  const card = rows(learner).nth(9);
  const word = await card.locator('h2').innerText();
  expect(offered).not.toContain(word);
  await card.getByLabel('learn this flashcard').click();
  await card.getByText('In your learning stack').waitFor();

  await goBack(learner, 'learningStack');
  await expect.poll(() => rows(learner).locator('h2').allInnerTexts()).toContain(word);
});

test('a level opens as sub-lists, and a kept list comes back at its place with what is true now', async () => {
  const learner = await Learner.open({ path: '#explore' });
  const { page } = learner;
  await walk(learner, 'Levels', 'Level 0');
  expect(await rows(learner).count()).toBe(0);
  await learner.tap('Level 0 – First words (1)');
  await learner.arrivesAt('explore3');
  expect(await rows(learner).count()).toBe(50);
  const word = await rows(learner).nth(30).locator('h2').innerText();
  const id = await rows(learner).nth(30).getAttribute('data-id');
  const place = () => page.locator('#explore3').evaluate(({ scrollTop }) => scrollTop);
  await rows(learner).nth(30).scrollIntoViewIfNeeded();
  const left = await place();

  await page.goto(page.url().replace(/#.*/, '#search'));
  await page.locator('.search-field:focus').fill(word);
  await page.locator(`#search li[data-id="${id}"]`).getByLabel('learn this flashcard').click();
  await page.locator('#search').getByText('In your learning stack').waitFor();
  await goBack(learner, 'explore3');
  await rows(learner).nth(30).getByText('In your learning stack').waitFor();
  expect([left > 0, await place()]).toEqual([true, left]);

  await goBack(learner, 'explore2');
  await learner.tap('Level 0 – First words (2)');
  await learner.arrivesAt('explore3');
  expect(await place()).toBe(0);
});

test('all due cards leave the review and come back, and the badge follows', async () => {
  const learner = await Learner.open({ path: '#explore', progress: { known: 6, due: 4 } });
  const { page } = learner;
  const badge = () => page.locator('#mainFooter').innerText();
  await expect.poll(badge).toContain('4');
  await walk(learner, 'My lists', 'To review');
  await learner.tap('Select All');
  await page.getByText('out of your reviews? (4)').waitFor();
  await page.getByRole('button', { name: 'No', exact: true }).click();
  expect(await states(learner)).toEqual(Array(4).fill('is-learning'));

  // It asks once for each visit.
  await learner.tap('Select All');
  await expect.poll(() => rows(learner).getByText('Taken out of your reviews').count()).toBe(4);
  await expect.poll(badge).not.toMatch(/\d/);
  await rows(learner).first().getByLabel('Taken out').click();
  await expect.poll(badge).toContain('1');
  await learner.tap('Unselect All');
  await expect.poll(badge).toContain('4');
});

test('a locked bonus opens nothing, and an address without a category says so', async () => {
  const learner = await Learner.open({ path: '#explore' });
  const { page } = learner;
  await walk(learner, 'Bonus');
  for (const locked of [page.locator('.cardlist-locked').first(), row(learner, 'The interview')]) {
    await locked.click();
    await page.getByText('This bonus is still locked').waitFor();
    await page.keyboard.press('Escape');
  }
  expect(page.url()).toContain('#explore/1/bonus_130000');

  await page.goto(page.url().replace(/#.*/, '#explore/9/nothing'));
  await page.locator('#explore6').getByText('I can’t find this category.').waitFor();
  await learner.tap('Categories');
  await learner.arrivesAt('explore');
});

test('the learner searches, chooses a card and looks a word up elsewhere', async () => {
  const learner = await Learner.open({ path: '#explore' });
  const { page } = learner;
  await learner.arrivesAt('explore');
  await page.locator('.btn-search').click();
  await page.keyboard.type('NIÑO');
  await expect.poll(() => rows(learner).first().locator('h2').innerText()).toBe('el niño');
  await rows(learner).first().getByLabel('learn this flashcard').click();
  await rows(learner).first().getByText('In your learning stack').waitFor();

  const field = page.locator('.search-field');
  await field.fill('');
  await page.getByText('Type a word or a phrase').waitFor();
  await page.keyboard.type('I’m');
  await page.getByText('Translate I’m').waitFor();
  expect(await rows(learner).first().innerText()).toMatch(/I['’]m/);

  await field.fill('x/y ñ');
  await page.getByText('No flashcard found.').waitFor();
  expect(await row(learner, 'Add new flashcard').getAttribute('href')).toBe('#card/new/userCat_800/x%2Fy%20%C3%B1');
  const counted: string[] = [];
  page.on('response', (answer) => answer.url().includes('/stat?') && counted.push(new URL(answer.url()).searchParams.get('s.value')!));
  await page.context().route(/^https:/, (route) => route.fulfill({ body: '' }));
  for (const [name, address] of [
    ['WordReference', 'https://www.wordreference.com/enes/x%2Fy%20%C3%B1'],
    ['Wiktionary', 'https://en.wiktionary.org/wiki/x%2Fy%20%C3%B1'],
    ['Google Translate', 'https://translate.google.com/?langpair=en%7Ces&text=x%2Fy%20%C3%B1'],
  ] as const) {
    const opened = page.context().waitForEvent('page');
    await row(learner, name).click();
    await (await opened).waitForURL((url) => url.href === address);
  }
  await expect.poll(() => counted).toEqual(['x/y ñ']);
});
