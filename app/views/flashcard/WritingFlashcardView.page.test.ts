import '../../../style/main.css';
import '../../../style/flashcard.css';
import { expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { ContentEntry } from '../../utils/database/opening/contentRows';
import { openTestStep } from './testStep';
import { WritingFlashcardView } from './WritingFlashcardView';

const open = (...cards: string[]) =>
  openTestStep(
    WritingFlashcardView,
    'writing',
    cards.map((es) => ({ es })),
  );
const tap = (name: string) => userEvent.click(page.getByRole('button', { name, exact: true }));
const written = () => document.querySelector('.is-current .written-result')?.textContent;
const answer = (name: string) => page.getByRole('button', { name, exact: true });

it('is written letter by letter, with a hint, and turns with the last letter', async () => {
  await open('sal');
  await tap('a');
  await tap('Undo');
  await tap('Hint');
  expect(document.activeElement).toBe(document.querySelector('.is-current .front .flashcard-content'));
  await tap('l');
  expect(written()).toBe('sl_');
  await tap('a');
  await expect.element(answer('Incorrect')).toHaveClass('highlighted');
  await expect.element(page.getByText('You wrote: sla')).toBeVisible();
  expect(document.querySelector('.written-result-back')!.innerHTML.replace(/<!--.*?-->/g, '')).toBe(
    '<span>s</span><del>l</del><span>a</span><ins>l</ins>',
  );

  await tap('Incorrect');
  await expect.element(answer('Flip the card')).toBeVisible();
  expect(written()).toBe('___');
  await userEvent.keyboard('sal');
  await expect.element(page.getByText('Exactly right')).toBeVisible();
  await expect.element(answer('Correct')).toHaveClass('highlighted');
});

it('takes letters that need AltGr or Alt, and leaves commands to the browser', async () => {
  await open('¿año?');
  const press = (key: string, modifiers: KeyboardEventInit) =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, ...modifiers }));
  press('¿', { altKey: true, shiftKey: true });
  press('o', { ctrlKey: true });
  press('o', { altKey: true });
  press('a', {});
  press('ñ', { ctrlKey: true, altKey: true, modifierAltGraph: true });
  expect(written()).toBe('¿añ_?');
});

async function openOnSmallPhone(card: ContentEntry): Promise<void> {
  await page.viewport(360, 740);
  await openTestStep(WritingFlashcardView, 'writing', [card]);
  // The room that header and menu leave to the card.
  document.querySelector<HTMLElement>('.flashcard-container')!.style.cssText = 'width: 328px; height: 526px';
  await document.fonts.ready;
}

it.each([
  [
    'Gracias por venir, Álvaro. ¿Por qué quiere trabajar con nosotros?',
    "Merci d'être venu, Álvaro. Pourquoi voulez-vous travailler avec nous ?",
  ],
  ['Es la mejor idea que he oído hoy. El puesto es suyo.', "C'est la meilleure idée que j'aie entendue aujourd'hui. Le poste est à vous."],
])('on a small phone the whole question for "%s" is in sight', async (es, en) => {
  await openOnSmallPhone({ es, en, txt_en: 'Directrice' });
  const { scrollHeight, clientHeight } = document.querySelector('.is-current .front .cardTextDetail')!;
  expect(scrollHeight).toBe(clientHeight);
});

it('a text of 150 words leaves room for its keys, and scrolls along with what is written', async () => {
  const words = Array.from({ length: 150 }, (_, index) => `no${index}`);
  await openOnSmallPhone({ es: words.join(' ') });
  const find = (selector: string) => document.querySelector<HTMLElement>(`.is-current .front ${selector}`)!;
  const [text, keyboard] = [find('.written-result'), find('.writing-keyboard')];
  expect(keyboard.clientHeight).toBeGreaterThan(100);
  for (const word of words.slice(0, 75))
    [...keyboard.children].find(({ textContent }) => textContent === word)!.dispatchEvent(new Event('click'));
  const [blank, box] = [find('.next-blank'), text].map((element) => element.getBoundingClientRect());
  expect(text.scrollTop).toBeGreaterThan(0);
  expect([blank!.top > box!.top, blank!.bottom < box!.bottom]).toEqual([true, true]);
});
