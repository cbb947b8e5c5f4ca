import '../../../style/main.css';
import '../../../style/flashcard.css';
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ImageWritingFlashcardView } from './ImageWritingFlashcardView';
import { openTestStep } from './testStep';

const open = (mode: 'evaluation' | 'review', card: Record<string, string>) => openTestStep(ImageWritingFlashcardView, mode, [card]);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const tap = (name: string) => userEvent.click(button(name));
const highlighted = () => Array.from(document.querySelectorAll('.highlighted'), ({ textContent }) => textContent);

/** Where a highlighted answer begins and ends, its ring included. */
function extent(name: string) {
  const element = button(name).element();
  const { left, right } = element.getBoundingClientRect();
  const { outlineWidth, outlineOffset } = getComputedStyle(element);
  const reach = Number.parseFloat(outlineWidth) + Number.parseFloat(outlineOffset);
  return { left: left - reach, right: right + reach };
}

it('checks what is written only while the keyboard is open', async () => {
  await open('evaluation', { es: 'la sal' });
  await userEvent.keyboard('la');
  await tap('Write the answer');
  await userEvent.keyboard('la s');
  expect(document.querySelector('.is-current .written-result')?.textContent).toBe('la s__');

  await tap('Hide the keyboard');
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Again')).toBeVisible();
  expect(highlighted()).toEqual([]);

  await tap('Again');
  await expect.element(button('Write the answer')).toBeVisible();
  await tap('Write the answer');
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Again')).toBeVisible();
  expect(highlighted()).toEqual(['Again']);

  await tap('Again');
  await tap('Write the answer');
  await userEvent.keyboard('la sal');
  await expect.element(button('Good')).toBeVisible();
  expect(highlighted()).toEqual(['Hard', 'Good', 'Perfect']);
  expect(extent('Hard').right).toBeLessThan(extent('Good').left);
  const unfocused = extent('Hard');
  // The answers take the focus when the card has turned.
  const focus = () => {
    (button('Hard').element() as HTMLElement).focus();
    return extent('Hard');
  };
  await expect.poll(focus).not.toEqual(unfocused);
});

it('a tap on the card turns it, but not between the keys', async () => {
  const view = await open('review', { es: 'la sal' });
  const tapCard = () => document.querySelector<HTMLElement>('.is-current .front .flashcard-content')!.click();
  await tap('Write the answer');
  tapCard();
  expect(view.side).toBe('front');
  await tap('Hide the keyboard');
  tapCard();
  await expect.element(button('Again')).toBeVisible();
});

it('in a review, turning the card ends the recording of the learner and does not play it', async () => {
  const { stream } = new AudioContext().createMediaStreamDestination();
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(stream);
  const view = await open('review', {});
  await tap('Repeat & Record');
  await expect.poll(() => view.currentFace!.voice!.state).toBe('recording');
  await tap('Flip the card');
  await expect.poll(() => stream.active).toBe(false);
  expect(view.currentFace!.voice!.state).toBe('recorded');
});

it.each([
  ['evaluation', {}, ['Write the answer']],
  ['evaluation', { typeCard: 'CONJ_LONG' }, []],
  ['evaluation', { typeCard: 'PRONPAIR' }, []],
] as const)('in the %s, a card %j has the tools %j', async (mode, card, tools) => {
  await open(mode, card);
  const buttons = document.querySelectorAll('.is-current .front .btn-icon');
  expect(Array.from(buttons, (one) => one.getAttribute('aria-label'))).toEqual(tools);
});
