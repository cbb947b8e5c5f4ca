import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

/** @typedef {'id' | 'category' | 'father_cat_id' | 'image' | 'tags' | 'genre' | 'typeCard'} Column those that scripts go by */
/** @typedef {Record<string, string> & Record<Column, string>} Row one line of a table, by column; an empty cell is the empty text */
/** @typedef {ReturnType<typeof readSources>} Sources */

export const COURSE = fileURLToPath(new URL('../../course/', import.meta.url));

/** @param {string} file */
const text = (file) => readFileSync(COURSE + file, 'utf8');
/** @param {string} folder */
const files = (folder) => readdirSync(COURSE + folder).sort();

/** @param {string} file @returns {Row[]} */
function table(file) {
  const [head = '', ...lines] = text(file)
    .replace(/[\r\n]+$/, '')
    .split(/\r?\n/);
  const columns = head.split('\t');
  return lines.map((line, at) => {
    const cells = line.split('\t');
    if (cells.length !== columns.length) {
      throw new Error(`course/${file}, line ${at + 2}: ${cells.length} cells, but the table has ${columns.length} columns`);
    }
    return /** @type {Row} */ (Object.fromEntries(columns.map((column, i) => [column, cells[i]])));
  });
}

/** The course as people edit it. */
export function readSources() {
  /** @type {{ published: string, record: Record<string, any> }} */
  const { published, record } = JSON.parse(text('course.json'));
  /** @type {string[]} */
  const languages = record.TRANSLATION_AVAILABLE;
  return {
    published: new Date(published),
    record,
    languages,
    /** @type {string} */
    original: record.LANGUAGE_ORIGINAL,
    cards: table('cards.tsv'),
    pages: table('pages.tsv'),
    categories: [...table('categories.tsv'), ...table('categories-pages.tsv')],
    /** @type {Record<string, string>} the markup of each page, by "id.language.html" */
    pageHtml: Object.fromEntries(files('pages').map((file) => [file, text(`pages/${file}`).trim()])),
    /** @type {Record<string, Record<string, string>>} */
    strings: Object.fromEntries(languages.map((language) => [language, JSON.parse(text(`strings/${language}.json`))])),
    sounds: new Set(files('sounds')),
  };
}

/** @param {Sources} course @param {string} cardId */
export const soundName = ({ original }, cardId) => `${original}_${cardId}.mp3`;
