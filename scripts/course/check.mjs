/*
 * Checks the sources of one course before anything is built from them, and answers the problems as
 * sentences. Each generator looks at one area and yields what it finds instead of stopping at the
 * first problem, so an author sees them all in one go. An empty list lets `writeCourses` go on;
 * otherwise it throws before it writes anything.
 */
import { emojiName } from './pictures.mjs';
import { soundName } from './sources.mjs';

/** @typedef {import('./sources.mjs').Sources} Sources */
/** @typedef {(name: string) => string | undefined} Emoji */

/** @param {{ id: string }[]} rows */
const idsOf = (rows) => rows.map(({ id }) => id);
/** @param {string[]} names */
const repeated = (names) => names.filter((name, at) => names.indexOf(name) !== at);
/** @param {string[]} names @param {Iterable<string>} known */
const unknown = (names, known) => {
  // Order and repeats of the names are kept, so a text that links twice to a missing page is
  // reported twice.
  const set = new Set(known);
  return names.filter((name) => !set.has(name));
};

/** @param {Sources} course @param {Emoji} emoji */
function* cardProblems({ cards, pages, categories, original, languages }, emoji) {
  const known = new Set(idsOf(categories));
  // Cards and pages share one set of ids, so a page may not take the id of a card.
  for (const id of repeated(idsOf([...cards, ...pages]))) yield `two cards or pages have the id ${id}`;
  for (const { id, category } of [...cards, ...pages]) if (!known.has(category)) yield `card ${id}: there is no category "${category}"`;
  for (const card of cards) {
    // An empty text counts as missing, in the course's own language as well as in the learners'.
    for (const language of [original, ...languages]) if (!card[language]) yield `card ${card.id}: no text in "${language}"`;
    if (card.image && !emoji(emojiName(card.image))) yield `card ${card.id}: there is no picture "${card.image}"`;
  }
}

/** @param {Sources} course @param {Emoji} emoji */
function* categoryProblems({ categories, languages }, emoji) {
  // Maps each category to the one above it; an empty value marks the top.
  const father = new Map(categories.map(({ id, father_cat_id }) => [id, father_cat_id]));
  for (const id of repeated(idsOf(categories))) yield `two categories have the id ${id}`;
  for (const category of categories) {
    const { id, father_cat_id, image } = category;
    if (father_cat_id && !father.has(father_cat_id)) yield `category ${id}: there is no category "${father_cat_id}"`;
    const above = new Set();
    // Climbs until the top, an unknown category or one already seen; without that last check a
    // loop would never end. With a below b and b below a, the climb from a collects b, then a, and
    // so finds a above itself. A category c below a collects only a and b, and is not blamed.
    for (let up = father_cat_id; up && !above.has(up); up = father.get(up) ?? '') above.add(up);
    if (above.has(id)) yield `category ${id} is below itself`;
    for (const language of languages) if (!category[`name_${language}`]) yield `category ${id}: no name in "${language}"`;
    if (image && !emoji(emojiName(image))) yield `category ${id}: there is no picture "${image}"`;
  }
}

/** What the markup of pages and interface texts points at. @param {Sources} course */
function* linkProblems({ cards, pages, categories, strings, pageHtml }) {
  // Each pattern captures the name that a link points at: "#page/intro" and
  // "#startwizard/page/intro" both give intro. A new kind of link needs a row here, or its broken
  // targets go unnoticed.
  const kinds = [
    { kind: 'page', pattern: /"#(?:startwizard\/)?page\/([^"]*)"/g, known: idsOf(pages) },
    { kind: 'category', pattern: /"#card\/new\/([^"]*)"/g, known: idsOf(categories) },
    { kind: 'interface text', pattern: /"string\.([^"]*)"/g, known: Object.values(strings).flatMap(Object.keys) },
    { kind: 'card with the tag', pattern: /"cardsWithTag" id="([^"]*)"/g, known: cards.flatMap(({ tags }) => tags.split(',')) },
  ];
  for (const [place, texts] of Object.entries({ ...pageHtml, ...strings })) {
    // A page is one string, while the interface texts of a language are an object of many, joined
    // here to be searched as one.
    const html = typeof texts === 'string' ? texts : Object.values(texts).join('\n');
    for (const { kind, pattern, known } of kinds) {
      const names = Array.from(html.matchAll(pattern), ([, name = '']) => name);
      for (const name of unknown(names, known)) yield `${place}: there is no ${kind} "${name}"`;
    }
  }
}

/** @param {Sources} course */
function* fileProblems(course) {
  const { cards, pages, languages, strings, pageHtml, sounds } = course;
  // One file for each page and language: a page `help` in en and fr needs help.en.html and
  // help.fr.html.
  const pageFiles = pages.flatMap(({ id }) => languages.map((language) => `${id}.${language}.html`));
  const soundFiles = cards.map(({ id }) => soundName(course, id));
  for (const file of unknown(pageFiles, Object.keys(pageHtml))) yield `pages/${file} is missing`;
  for (const file of unknown(Object.keys(pageHtml), pageFiles)) yield `pages/${file} belongs to no page`;
  // Checked in this direction only: a card without a sound is no problem.
  for (const file of unknown([...sounds], soundFiles)) yield `sounds/${file} belongs to no card`;

  // A text that any language has is expected in all of them. A language without texts gets a
  // problem for each key.
  const keys = [...new Set(Object.values(strings).flatMap(Object.keys))];
  for (const language of languages) {
    for (const key of unknown(keys, Object.keys(strings[language] ?? {}))) yield `strings/${language}.json: no text "${key}"`;
  }
}

/** A page that is shared with the first course may quote that course's language. @param {Sources} course */
function* languageProblems({ pageHtml, original, languages }) {
  for (const [file, html] of Object.entries(pageHtml)) {
    // A set, so that a file quoting a foreign language many times is reported once for it.
    const quoted = new Set(Array.from(html.matchAll(/ lang="([^"]*)"/g), ([, code = '']) => code));
    for (const code of unknown([...quoted], [original, ...languages])) yield `${file}: a text in "${code}", which is not of this course`;
  }
}

/** Everything that would be broken for a learner, in words. @param {Sources} course @param {Emoji} emoji */
export const findProblems = (course, emoji) => [
  ...cardProblems(course, emoji),
  ...categoryProblems(course, emoji),
  ...linkProblems(course),
  ...fileProblems(course),
  ...languageProblems(course),
];
