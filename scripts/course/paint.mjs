// Paints the pictures that are no plain emoji: node scripts/course/paint.mjs
import { mkdirSync, readFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright';
import { findBrowser } from '../browser.mjs';
import { readEmoji } from './pictures.mjs';

/** @param {string} path */
const project = (path) => fileURLToPath(new URL(`../../${path}`, import.meta.url));
/**
 * Names used below must be in the icon set or among the own names of pictures.mjs: for others the
 * lookup answers undefined and does not throw.
 */
const emoji = readEmoji();

/** @param {string} name @param {string} [style] */
const img = (name, style = '') => {
  // It has a viewBox but no width or height, so the style of the image alone decides how large the
  // emoji gets.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${emoji(name)}</svg>`;
  // Encoded because a "#" in the drawing, as in a colour, would end the data URL early, and a
  // double quote would end the attribute.
  return `<img src="data:image/svg+xml,${encodeURIComponent(svg)}" style="${style}" alt="">`;
};

/**
 * The tokens are pasted in because the page is set from a string and has no address to load a
 * stylesheet from. The answer has both classes, bubble and answer; its rules are as specific as
 * those of the scene's bubble and win by coming later. Their rounded corners differ so that one
 * tail points down to the left and the other down to the right.
 */
const STYLE = `<style>${readFileSync(project('style/tokens.css'), 'utf8')}
  body { margin: 0; display: grid; place-items: center; height: 100vh; }
  .bubble { display: grid; place-items: center; border-radius: 64px; border-end-start-radius: 14px; background: var(--surface); }
  .scene { background: color-mix(in srgb, var(--ground) 50%, white); }
  .scene > * { position: absolute; }
  .scene > .bubble { left: 150px; top: 50px; width: 210px; height: 210px; box-shadow: var(--shadow); }
  .scene > .bubble img { width: 150px; }
  .scene > .answer { left: 384px; top: 186px; width: 124px; height: 124px; border-radius: 40px; border-end-end-radius: 10px; background: var(--accent); }
  .scene > .answer img { width: 84px; }
  .face { border-radius: 50%; border-end-start-radius: 12%; background: var(--eyes), var(--accent); }
</style>`;

/** A short conversation: the app names a thing, the learner answers, two more things are in the air. @param {string} ground @param {[string, string, ...string[]]} things */
const scene = (ground, [asked, answered, ...around]) => {
  // Two places, for the third and fourth name of a scene; a further name would need a place here.
  // In pixels of the 640 by 360 picture they keep clear of the bubbles: the second thing ends at
  // 52 + 88 = 140 before its turn, and the answer below it starts at 186.
  const places = ['left: 42px; top: 120px; rotate: -12deg', 'left: 440px; top: 52px; rotate: 10deg'];
  const inTheAir = around.map((name, at) => img(name, `width: 88px; ${places[at]}`)).join('');
  const bubbles = `<div class="bubble">${img(asked)}</div><div class="bubble answer">${img(answered)}</div>`;
  // The ground is the name of a colour token: "hard" becomes var(--hard), which the stylesheet
  // mixes half and half with white. The body tag may follow the style because the parser puts the
  // style into the head first.
  return { size: [640, 360], html: `<body class="scene" style="--ground: var(--${ground})">${bubbles}${inTheAir}` };
};

/** An emoji alone, on no ground. @param {string} name */
const plain = (name, size = 88) => ({ size: [size, size], html: img(name, `width: ${size}px`) });

/** @param {string} name */
const round = (name) => ({
  size: [160, 160],
  html: `<div style="display: grid; place-items: center; width: 160px; height: 160px; border-radius: 50%; background: var(--surface-own)">${img(name, 'width: 96px')}</div>`,
});

/**
 * By path from the project's root; the ending also picks the format. The names of the zorv
 * pictures end in the id of a course, since overlay.mjs swaps that id in the pages that a further
 * course takes over.
 */
const PICTURES = {
  'course/pictures/opt/objectiveTravel.jpg': scene('hard', ['airplane', 'beach-with-umbrella', 'luggage', 'compass']),
  'course/pictures/opt/objectiveSpeak.jpg': scene('perfect', ['waving-hand', 'smiling-face-with-hearts', 'hot-beverage', 'guitar']),
  'course/pictures/opt/objectiveBusiness.jpg': scene('good', ['briefcase', 'handshake', 'laptop', 'chart-increasing']),
  'course/pictures/opt/objectiveStudy.jpg': scene('again', ['books', 'light-bulb', 'backpack', 'pencil']),
  'course/pictures/opt/objectiveExam.jpg': scene('hard', ['clipboard', 'trophy', 'hourglass-not-done', 'pencil']),
  'course/pictures/opt/objectiveQuemb.jpg': scene('perfect', ['stethoscope', 'red-heart', 'pill', 'adhesive-bandage']),
  'course/pictures/opt/objectiveAll.jpg': scene('good', [
    'globe-showing-europe-africa',
    'soccer-ball',
    'shallow-pan-of-food',
    'musical-notes',
  ]),
  'course/pictures/category/wordref.png': plain('open-book'),
  'course/pictures/category/dictLogo.png': plain('books'),
  'course/pictures/category/tateoba.png': plain('left-speech-bubble'),
  'course/pictures/category/twitter.png': plain('loudspeaker'),
  'course/pictures/category/translate.png': plain('input-latin-letters'),
  'course/pictures/category/pronounce.png': plain('ear'),
  'course/pictures/category/logo_yg1.png': plain('clapper-board'),
  'course/pictures/category/icon-online.png': plain('newspaper'),
  'public/img/zorv_es.png': {
    size: [256, 256],
    html: '<div class="face" style="width: 240px; height: 216px"></div>',
  },
  'public/img/zorv_fr.png': {
    size: [256, 256],
    html: `<div class="face" style="width: 240px; height: 216px"></div>${img('croissant', 'position: absolute; width: 104px; right: 0; bottom: 0')}`,
  },
  'public/images/default-avatar.png': round('slightly-smiling-face'),
  'public/images/dialog-dummy.png': plain('speech-balloon', 180),
  'public/images/notifications-phone.png': {
    size: [240, 240],
    html: `${img('mobile-phone', 'width: 200px')}${img('bell', 'position: absolute; width: 96px; right: 24px; top: 8px; rotate: 12deg')}`,
  },
};

/**
 * One browser serves all pictures, with a fresh page for each.
 */
const browser = await chromium.launch({ executablePath: findBrowser() });
for (const [path, { size, html }] of Object.entries(PICTURES)) {
  const [width, height] = /** @type {[number, number]} */ (size);
  // The screenshot covers just the viewport, so this sets the size of the file, and also the 100vh
  // in which the body centres its content.
  const page = await browser.newPage({ viewport: { width, height } });
  // Waits for the load event, by which time the images in the markup are decoded from their data
  // URLs or have failed.
  await page.setContent(STYLE + html);
  mkdirSync(dirname(project(path)), { recursive: true });
  // Without the white page behind them, the PNG files stay transparent around the drawing. JPEG
  // has no transparency, but the pictures with that ending are all scenes, which paint their own
  // ground. For a PNG the condition is false and spreads to nothing, as quality applies to JPEG
  // only.
  await page.screenshot({ path: project(path), omitBackground: true, ...(path.endsWith('.jpg') && { type: 'jpeg', quality: 82 }) });
  await page.close();
}
// The running browser would otherwise keep the script from ending.
await browser.close();
