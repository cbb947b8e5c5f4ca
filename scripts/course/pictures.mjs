import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

const { resolve } = createRequire(import.meta.url);
/** @param {string} file */
const read = (file) => JSON.parse(readFileSync(resolve(`@iconify-json/fluent-emoji/${file}`), 'utf8'));

const { author } = read('info.json');
export const PICTURE_LICENCE = { user: author.name, url: author.url };

/** The emoji behind pictures that screens ask for by a name of their own. @type {Record<string, string>} */
const OWN_NAMES = { bonus: 'wrapped-gift', card_locked: 'locked', google: 'framed-picture' };

/** Screens lay some pictures out at their own size, in pixels. */
const CARD_SIZE = 180;
const ROW_SIZE = 44;

/** Lifts the darkest tones, or a black cat is lost in the dark theme. */
const LIGHT = ['R', 'G', 'B'].map((channel) => `<feFunc${channel} type="table" tableValues=".3 .56 .8 1"/>`).join('');
const LIFT = `<filter id="lift" color-interpolation-filters="sRGB"><feComponentTransfer>${LIGHT}</feComponentTransfer></filter>`;

/** @param {number} size @param {string | undefined} body */
const svg = (size, body) => `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 32 32">${body}</svg>\n`;

/** @returns {(name: string) => string | undefined} the inside of an emoji's SVG */
export function readEmoji() {
  const { icons } = read('icons.json');
  return (name) => icons[OWN_NAMES[name] ?? name]?.body;
}

/** `internal/cat.svg` and `cat.svg` both show the emoji "cat". @param {string} image */
export const emojiName = (image) => image.replace('internal/', '').replace('.svg', '');

/**
 * Every picture that the course shows, by its path below `data/assets/images/`.
 * @param {Pick<import('./sources.mjs').Sources, 'cards' | 'categories'>} course
 * @param {(name: string) => string | undefined} emoji
 * @returns {Map<string, string>}
 */
export function drawPictures({ cards, categories }, emoji) {
  const ofCards = new Set(cards.map(({ image }) => image).filter(Boolean));
  const ofCategories = new Set(
    categories
      .map(({ image }) => image)
      .filter(Boolean)
      .concat(Object.keys(OWN_NAMES)),
  );
  const names = [...ofCategories].map(emojiName);
  const pictures = new Map();
  for (const image of ofCards) pictures.set(`cardImg/${image}`, svg(CARD_SIZE, emoji(emojiName(image))));
  for (const name of names) {
    pictures.set(`category/${name}.svg`, svg(ROW_SIZE, emoji(name)));
    pictures.set(`category/${name}-light.svg`, svg(ROW_SIZE, `${LIFT}<g filter="url(#lift)">${emoji(name)}</g>`));
  }
  return pictures;
}
