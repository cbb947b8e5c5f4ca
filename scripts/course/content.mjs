import { PICTURE_LICENCE } from './pictures.mjs';
import { soundName } from './sources.mjs';

/** @typedef {import('./sources.mjs').Sources} Sources */
/** @typedef {import('./sources.mjs').Row} Row */

/** The importer takes an empty text for a value, so it stays out. @param {Record<string, unknown>} values */
const withoutEmpty = (values) => Object.fromEntries(Object.entries(values).filter(([, value]) => value !== ''));

/** @param {Sources} course @param {string} language @param {Row} card */
function cardEntry(course, language, card) {
  /** @type {Record<string, unknown>} */
  const entry = { ...card, row: card.row || 'null', licence: card.image && PICTURE_LICENCE };
  if (card.typeCard === 'NOSOUND' && course.sounds.has(soundName(course, card.id))) entry.typeCard = '';
  for (const other of course.languages.filter((code) => code !== language)) {
    delete entry[other];
    delete entry[`txt_${other}`];
  }
  return withoutEmpty(entry);
}

/** @param {Sources} course @param {string} language @param {Row} page */
function pageEntry(course, language, page) {
  const { id, category, level, typeCard, genre, tags, [`title_${language}`]: title } = page;
  const html = course.pageHtml[`${id}.${language}.html`];
  const texts = { [language]: title, [`txt_${language}`]: html };
  return withoutEmpty({ id, category, level, lvlSpeak: level, typeCard, ...texts, genre, tags, row: 'null' });
}

/** How many cards and pages each category holds, with those of the categories below it. @param {Sources} course */
function countCards({ cards, pages, categories }) {
  const father = new Map(categories.map(({ id, father_cat_id }) => [id, father_cat_id]));
  const counts = new Map();
  for (const { category } of [...cards, ...pages]) {
    for (let id = category; id; id = father.get(id) ?? '') counts.set(id, (counts.get(id) ?? 0) + 1);
  }
  return counts;
}

/**
 * The form of the file that the app imports.
 * @param {Date} published
 * @param {Record<string, any>[]} cards
 * @param {Record<string, any>[]} categories
 */
export const contentFile = (published, cards, categories) => ({
  _LICENSE: 'Course: see the terms of use in the app. Pictures: Fluent Emoji, Microsoft Corporation, MIT License.',
  export_date: String(published.getTime()),
  export_readable_date: published.toUTCString(),
  _STATS: `nbCards=${cards.length} nbCats=${categories.length}`,
  error_log: '',
  cards,
  categories,
});

/** @param {Sources} course @param {string} language */
export function courseContent(course, language) {
  const counts = countCards(course);
  const categories = course.categories.map((category) => ({
    ...withoutEmpty(category),
    priority: Number(category.priority),
    child_count: counts.get(category.id) ?? 0,
  }));
  const cards = course.cards.map((card) => cardEntry(course, language, card));
  const pages = course.pages.map((page) => pageEntry(course, language, page));
  return contentFile(course.published, [...cards, ...pages], categories);
}
