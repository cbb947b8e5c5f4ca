import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openApp } from './app';

const DAY_MS = 86_400_000;

/** By the translation that a card asks, the word that answers it. */
type Words = Record<string, string>;

/** What a learner does and sees. A tap while a screen moves is dropped, so each one waits for the move before it. */
class Learner {
  constructor(private readonly page: Page) {}

  async tap(name: string | RegExp): Promise<void> {
    const screen = this.page.locator('.panel.active:not(.animation-active)');
    const named = { name, exact: true };
    await screen.getByRole('button', named).or(screen.getByRole('link', named)).click();
  }

  sees = (title: string) => expect.poll(() => this.page.locator('#pageTitle').textContent()).toBe(title);

  async seesAtHome(known: number, next: string): Promise<void> {
    await expect.poll(() => this.page.locator('#index.active .flashcards-learned b').textContent()).toBe(`${known}`);
    await expect.poll(() => this.page.locator('#index .btn-main').innerText()).toBe(next);
  }

  async readStack(): Promise<Words> {
    const rows = this.page.locator('#learningStack.active .row');
    await rows.nth(4).waitFor();
    const [words, translations] = [await rows.locator('h2').allInnerTexts(), await rows.locator('p').allInnerTexts()];
    return Object.fromEntries(translations.map((translation, index) => [translation, words[index]!]));
  }

  /** The card is asked once it can be turned. */
  async question(): Promise<string> {
    await this.page.locator('#flashcard.active:not(.animation-active) .flashcard-actions > .front:not([inert])').waitFor();
    return (await this.page.locator('.is-current .back .card.question').textContent())!;
  }

  /** Turns one card for each answer. Answers the questions in the order in which they came. */
  async study(...answers: string[]): Promise<string[]> {
    const asked = [];
    for (const answer of answers) {
      asked.push(await this.question());
      await this.tap('Flip the card');
      await this.tap(answer);
    }
    return asked;
  }

  /** The last letter turns the card. */
  async write(words: Words): Promise<void> {
    const word = words[await this.question()]!;
    const card = this.page.locator('.is-current');
    // Blanks and closing marks are there from the start.
    for (const name of word.replace(/[ ?!.]/g, '')) await card.getByRole('button', { name, exact: true, disabled: false }).first().click();
    await card.locator('.written-evaluation.good').waitFor();
    await this.tap('Correct');
  }

  async startStep(title: string): Promise<void> {
    await this.sees('Learning steps');
    await this.tap('Next');
    await this.sees(title);
  }

  async comeBackAfter(days: number): Promise<void> {
    await this.page.clock.setSystemTime(Date.now() + days * DAY_MS);
    await this.page.reload();
  }
}

const five = (answer: string): string[] => Array(5).fill(answer);

test('a new learner takes five cards through all steps, reviews them when they are due, and loses nothing by a reload', async () => {
  const page = await openApp();
  const learner = new Learner(page);
  await learner.seesAtHome(0, 'Learn');
  await learner.tap('Learn');
  const words = await learner.readStack();
  const all = Object.keys(words).sort();
  await learner.tap('Learn these cards (5)');

  // A reload in a training step leads back to the same cards.
  await learner.startStep('(5) Listen & Repeat');
  await learner.study('Next');
  await page.reload();
  expect(await learner.readStack()).toEqual(words);
  await learner.tap('Learn these cards (5)');

  await learner.startStep('(5) Listen & Repeat');
  expect((await learner.study(...five('Next'))).sort()).toEqual(all);

  await learner.startStep('(5) Learn');
  const memorized = await learner.study('Incorrect', ...five('Correct'));
  expect(memorized.at(-1)).toBe(memorized[0]);

  await learner.startStep('(5) Learn');
  for (const _ of all) await learner.write(words);

  await learner.startStep('(5) Self-assessment');
  await learner.study('Good');
  await page.getByRole('dialog').getByRole('button', { name: 'Yes' }).click();
  await learner.study('Good', 'Good', 'Good', 'Good');
  await learner.sees('End');
  await page.reload();
  await learner.tap('Home');
  await learner.seesAtHome(5, 'Learn');

  // "Good" for a new card means three to five days.
  await learner.comeBackAfter(2);
  await learner.seesAtHome(5, 'Learn');
  await learner.comeBackAfter(6);
  await learner.seesAtHome(5, 'Practice');
  await learner.tap('Practice');
  await learner.sees('(5) Practice');
  const passed = await learner.study('Good', 'Perfect');
  await learner.study('Again');
  await learner.question();

  // The review goes on with the cards that were not passed, the failed one among them.
  await page.reload();
  await learner.sees('(3) Practice');
  const rest = await learner.study('Good', 'Good', 'Good');
  expect([...passed, ...rest].sort()).toEqual(all);
  await learner.sees('End');
  await learner.tap('Home');
  await page.reload();
  await learner.seesAtHome(5, 'Learn');

  await learner.tap('Learn');
  expect(Object.keys(await learner.readStack()).filter((question) => all.includes(question))).toEqual([]);
}, 180_000);
