import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openApp } from './app';
import { Learner } from './Learner';

/** A tap while a page changes is dropped, so each one waits for the move before it. */
async function arrive(page: Page, panel: string, title: string): Promise<void> {
  await page.locator(`#${panel}.active:not(.animation-active)`).waitFor();
  await expect.poll(() => page.locator('#pageTitle').textContent()).toContain(title);
}

const words = (page: Page) => page.locator('.learning-stack-lst h2').allTextContents();

test('the learner chooses cards and starts to learn them, and a reload leads back to them', async () => {
  const page = await openApp({ path: '#learn/stack' });
  await page.locator('.learning-stack-lst .row').nth(1).click();
  await page.getByText('Set aside').waitFor();
  // Without a move between the screens, "Next" lies under the second half of a double tap at once.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  // The halves belong together however long a busy machine takes between them.
  await page.clock.setFixedTime(Date.now());
  await page.getByRole('link', { name: 'Learn these cards (4)' }).dblclick({ position: { x: 200, y: 30 }, delay: 80 });
  await page.clock.setSystemTime(Date.now());
  await arrive(page, 'learn', 'Learning steps');
  await page.getByRole('link', { name: 'Next' }).click();
  await arrive(page, 'flashcard', '(4) Listen & Repeat');

  await page.reload();
  await arrive(page, 'learningStack', 'Your selection');
  await expect.poll(() => words(page)).toHaveLength(5);
  expect(new URL(page.url()).hash).toBe('#learn/stack');
  const chosen = await words(page);
  await page.getByRole('link', { name: 'Learn these cards (5)' }).click();
  await arrive(page, 'learn', 'Learning steps');
  await page.goBack();
  await arrive(page, 'learningStack', 'Your selection');
  expect(await words(page)).toEqual(chosen);
});

test.each([
  ['a lesson', '#page/1900101', '#page .btn-blue'],
  ['a category', '#learn/stack/200110', undefined],
])('a reload in a step, or in the menu of steps, leads back to the stack of %s', async (_, path, learnButton) => {
  const page = await openApp({ path });
  if (learnButton) await page.locator(learnButton).click();
  await arrive(page, 'learningStack', 'Your selection');
  await page.locator('.learning-stack-lst h2').first().waitFor();
  const chosen = await words(page);
  expect(chosen.length).toBeGreaterThan(5);

  await page.evaluate('location.hash = "learn/learnTO/none"');
  await arrive(page, 'flashcard', 'Learn');
  await page.reload();
  await arrive(page, 'learningStack', 'Your selection');
  await expect.poll(() => words(page)).toEqual(chosen);

  await page.locator('#learningStack .btn-main').click();
  await arrive(page, 'learn', 'Learning steps');
  await page.reload();
  await page.getByText('Select Flashcards').click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect.poll(() => words(page)).toEqual(chosen);
});

test('whoever goes back from the grades is asked only the rest, and after the end chooses new cards', async () => {
  const learner = await Learner.open({ path: '#learn/stack' });
  const { page } = learner;
  const cards = Object.keys(await learner.readStack()).sort();
  await learner.tap('Learn these cards (5)');
  await learner.sees('Learning steps');
  await learner.tap('Self-Evaluate');
  const passed = await learner.study('Hard', 'Hard');
  const [failed] = await learner.study('Again');
  await learner.question();

  await page.goBack();
  await learner.sees('Learning steps');
  await learner.tap('Self-Evaluate');
  const rest = await learner.study('Hard', 'Hard', 'Hard');
  expect(rest).toContain(failed);
  expect([...passed, ...rest].sort()).toEqual(cards);
  await learner.sees('End');

  await page.goBack();
  await learner.reads('All done.');
  await page.goBack();
  await learner.sees('Learning steps');
  await learner.tap('Self-Evaluate');
  await learner.sees('Your selection');
  expect(Object.keys(await learner.readStack()).filter((card) => cards.includes(card))).toEqual([]);
});

test('each address of a session opens its screen', async () => {
  const page = await openApp({ path: '#learn/stack' });
  await page.locator('.learning-stack-lst .row').first().waitFor();
  for (const [route, panel, title, current] of [
    ['learn/steps/writing', 'learn', 'Learning steps', 'Write'],
    ['learn/steps/learnTO/1:3', 'learn', 'Learning steps', 'Memorize'],
    ['learn/writing/other', 'learn', 'Learning steps', 'Write'],
    ['learn/recordCompare/none', 'flashcard', 'Listen & Repeat'],
    ['learn/learnTO/1:3', 'flashcard', 'Learn'],
    ['learn/writing/3', 'flashcard', 'Learn'],
    ['learn/evaluation/none', 'flashcard', 'Self-assessment'],
    ['learn/constructor', 'flashcard', '(5) Practice'],
    ['learn/review', 'flashcard', 'Practice'],
    ['learn/evaluation/finished', 'learn', 'End'],
  ] as const) {
    await page.evaluate((hash) => {
      location.hash = hash;
    }, route);
    await arrive(page, panel, title);
    if (current) expect(await page.locator('[aria-current=step]').textContent(), route).toContain(current);
  }
});

test('the menu of steps follows the keys, and asks before it is left for anything but a step', async () => {
  const page = await openApp({ path: '#learn/steps/recordCompare/3' });
  const current = page.locator('[aria-current=step]');
  await current.getByText('Listen & Repeat').waitFor();
  await page.keyboard.press('ArrowUp');
  await current.getByText('Self-Evaluate').waitFor();
  expect(await page.locator('.steps').innerText()).not.toContain('Write');

  await page.locator('#navbar_index').click();
  await page.getByRole('button', { name: 'No' }).click();
  await page.getByText('Select Flashcards').click();
  expect(await page.getByRole('dialog').isVisible()).toBe(false);
  await page.locator('#navbar_index').click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await arrive(page, 'index', '');
});
