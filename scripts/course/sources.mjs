import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { overlay } from './overlay.mjs';

/** @typedef {'id' | 'category' | 'father_cat_id' | 'image' | 'tags' | 'genre' | 'typeCard'} Column those that scripts go by */
/** @typedef {Record<string, string> & Record<Column, string>} Row one line of a table, by column; an empty cell is the empty text */
/** @typedef {ReturnType<typeof readFolder>} Sources */

export const COURSE = fileURLToPath(new URL('../../course/', import.meta.url));

/** @param {string} file */
const text = (file) => readFileSync(COURSE + file, 'utf8');
/** @param {string} folder */
const files = (folder) => (existsSync(COURSE + folder) ? readdirSync(COURSE + folder).sort() : []);
/** @param {string} file */
const json = (file) => (existsSync(COURSE + file) ? JSON.parse(text(file)) : {});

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

/** What one folder holds of a course. @param {string} folder below `course/`, with its slash */
function readFolder(folder) {
  /** @type {{ published: string, record: Record<string, any> }} */
  const { published, record } = JSON.parse(text(`${folder}course.json`));
  /** @type {string[]} */
  const languages = record.TRANSLATION_AVAILABLE;
  const categoryTables = ['categories.tsv', 'categories-pages.tsv'].filter((file) => files(folder).includes(file));
  return {
    id: [record.LANGUAGE_ORIGINAL, record.TYPE_VERSION, record.LITE_VERSION && 'lite'].filter(Boolean).join('-'),
    folder,
    published: new Date(published),
    record,
    languages,
    /** @type {string} */
    original: record.LANGUAGE_ORIGINAL,
    cards: table(`${folder}cards.tsv`),
    pages: table(`${folder}pages.tsv`),
    categories: categoryTables.flatMap((file) => table(folder + file)),
    /** @type {Record<string, string>} the markup of each page, by "id.language.html" */
    pageHtml: Object.fromEntries(files(`${folder}pages`).map((file) => [file, text(`${folder}pages/${file}`).trim()])),
    /** @type {Record<string, Record<string, string>>} */
    strings: Object.fromEntries(languages.map((language) => [language, json(`${folder}strings/${language}.json`)])),
    sounds: new Set(files(`${folder}sounds`)),
  };
}

/** The first course, as people edit it. It lies in `course/` itself. */
export const readSources = () => readFolder('');

/** The first course, then one for each folder in it that has a `course.json`. */
export function readCourses() {
  const first = readSources();
  const folders = files('').filter((name) => existsSync(`${COURSE}${name}/course.json`));
  return [first, ...folders.map((name) => overlay(readFolder(`${name}/`), first))];
}

/** The course that the variable COURSE names, or the first. @param {Sources[]} courses */
export function chosenCourse(courses, id = process.env.COURSE) {
  const chosen = id ? courses.find((course) => course.id === id) : courses[0];
  if (!chosen) throw new Error(`There is no course "${id}". COURSE can be: ${courses.map((course) => course.id).join(', ')}`);
  return chosen;
}

/** @param {Sources} course @param {string} cardId */
export const soundName = ({ original }, cardId) => `${original}_${cardId}.mp3`;
