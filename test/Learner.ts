import type { Page } from 'playwright';
import { expect } from 'vitest';
import { type Options, openApp } from './app';

const DAY_MS = 86_400_000;

/** By the translation that a card asks, the word that answers it. */
type Words = Record<string, string>;

/** What a learner does and sees. A tap while a screen moves is dropped, so each one waits for the move before it. */
export class Learner {
  constructor(readonly page: Page) {}

  static open = async (options?: Options) => new Learner(await openApp(options));

  /** A device that shares nothing with this one but the server. */
  onSecondDevice = (options?: Options) => Learner.open({ address: new URL('/', this.page.url()).href, ...options });

  /** The one on show, once it has come to rest. */
  get screen() {
    return this.page.locator('.panel.active:not(.animation-active)');
  }

  goTo = (route: string) => this.page.evaluate((hash) => location.assign(hash), `#${route}`);

  /** The screen is on show and has come to rest. */
  arrivesAt = (panel: string) => this.page.locator(`#${panel}.active:not(.animation-active)`).waitFor();

  async tap(name: string | RegExp): Promise<void> {
    const named = { name, exact: true };
    await this.screen.getByRole('button', named).or(this.screen.getByRole('link', named)).click();
  }

  reads = (text: string | RegExp) => this.screen.getByText(text).first().waitFor();

  /** Reads each page, and leaves it by that control. */
  async pass(...pages: [text: string | RegExp, control: string | RegExp][]): Promise<void> {
    for (const [text, control] of pages) {
      await this.reads(text);
      await this.tap(control);
    }
  }

  numbers = async (selector: string) => (await this.page.locator(selector).allInnerTexts()).map(Number);

  streak = () => this.page.locator('#index .flashcards-streak b').innerText().then(Number);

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
    for (const name of word.replace(/[ ?!.,]/g, '')) await card.getByRole('button', { name, exact: true, disabled: false }).first().click();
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
