/*
 * Checks `prepareImage` with plain objects for cards: a bare file name leads to the pictures that
 * come with the app, and an empty one gives undefined.
 */
import { expect, it } from 'vitest';
import { settings } from '../../platform/settings';
import { ImageManager } from './ImageManager';

const PHOTO = 'https://pictures.example/cat.jpg';

it.each([
  ['internal/cat.svg', false, 'data/assets/images/cardImg/internal/cat.svg'],
  [PHOTO, false, `${settings.imagesHost}raw/7/mobile.jpg`],
  [PHOTO, true, PHOTO],
  ['', false, undefined],
])('the picture "%s" of a card (own: %s) comes from %s', (image, isOwn, address) => {
  expect(ImageManager.prepareImage({ id: 7, attributes: { image }, isCreatedByUser: () => isOwn })).toBe(address);
});
