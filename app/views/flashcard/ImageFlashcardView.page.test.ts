import '../../../style/main.css';
import '../../../style/flashcard.css';
import { expect, it, onTestFinished, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { imageCache } from '../../utils/files/imageCache';
import { ImageFlashcardView } from './ImageFlashcardView';
import { openTestStep } from './testStep';

const open = (card: { image: string; licence?: string }) => openTestStep(ImageFlashcardView, 'learnTO', [card]);
const picture = () => document.querySelector<HTMLElement>('.is-current .front .cardImage')!;
const credit = () => page.getByRole('dialog', { name: 'Image by:' });

it('shows a picture that tells who made it, until the card turns', async () => {
  const licence = JSON.stringify({ user: 'Zoë "Z" <Ñ>', url: 'https://zoe.example/a:b,c' });
  await open({ image: 'internal/waving-hand.svg', licence });
  await expect.poll(() => getComputedStyle(picture()).opacity).toBe('1');
  expect(picture().clientHeight).toBeGreaterThan(100);
  await userEvent.click(page.getByRole('button', { name: 'About the picture' }));
  await expect.element(credit().getByRole('link', { name: 'Zoë "Z" <Ñ>' })).toHaveAttribute('href', 'https://zoe.example/a:b,c');
  await userEvent.keyboard(' ');
  await expect.element(credit()).not.toBeInTheDocument();
});

it('shows the kept copy of a picture from the network', async () => {
  const photo = await (await fetch('/images/dialog-dummy.png')).blob();
  const { fetch: fromServer } = window;
  vi.stubGlobal('fetch', async (url: string) => (url.endsWith('/mobile.jpg') ? new Response(photo) : fromServer(url)));
  onTestFinished(() => void vi.unstubAllGlobals());
  await open({ image: 'https://pictures.example/cat.jpg' });
  await expect.poll(picture).toHaveAttribute('src', expect.stringMatching(/mobile\.jpg$/));
  await expect.poll(() => imageCache.find(picture().getAttribute('src')!)).toBeDefined();
  await open({ image: 'https://pictures.example/cat.jpg' });
  await expect.poll(() => picture()?.matches('.is-loaded[src^="blob:"]')).toBe(true);
});

it('leaves the room of a picture that does not load to the text', async () => {
  await open({ image: 'internal/missing.svg' });
  await expect.poll(() => picture().checkVisibility()).toBe(false);
});
