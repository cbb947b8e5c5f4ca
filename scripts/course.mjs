// Builds data/ from course/ when something there has changed: node scripts/course.mjs
import { createHash } from 'node:crypto';
import { cpSync, existsSync, mkdirSync, readdirSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { findProblems } from './course/check.mjs';
import { courseContent } from './course/content.mjs';
import { drawPictures, readEmoji } from './course/pictures.mjs';
import { COURSE, readSources } from './course/sources.mjs';

/** @typedef {import('./course/sources.mjs').Sources} Sources */

/** @param {string} path */
const here = (path) => fileURLToPath(new URL(path, import.meta.url));
const DATA = here('../data');
const RECORD = 'localized.json';

/** @param {string} path */
const changedAt = (path) => (existsSync(path) ? statSync(path).mtimeMs : 0);

/** The record is written last, so its time is that of the whole build. */
export function isCourseBuilt() {
  /** @param {string} folder */
  const within = (folder) => [folder, ...readdirSync(folder, { recursive: true }).map((name) => join(folder, String(name)))];
  const sources = [here('course.mjs'), ...within(here('course')), ...within(COURSE)];
  return sources.every((file) => changedAt(file) < changedAt(join(DATA, RECORD)));
}

/** @param {Sources} course @returns {Record<string, string>} by path */
function textFiles(course) {
  const { LANGUAGE_ORIGINAL, TYPE_VERSION, LITE_VERSION } = course.record;
  const id = [LANGUAGE_ORIGINAL, TYPE_VERSION, LITE_VERSION && 'lite'].filter(Boolean).join('-');
  const content = Object.fromEntries(course.languages.map((language) => [language, JSON.stringify(courseContent(course, language))]));
  const record = { ...course.record, BUILD_NUMBER: String(course.published.getTime() / 1000) };
  const hashes = Object.entries(content).map(([language, text]) => [language, createHash('sha1').update(text).digest('hex')]);
  return Object.fromEntries([
    ...Object.entries(content).map(([language, text]) => [`content/${id}/zorv_content_${language}_${id}.json`, text]),
    ...Object.entries(course.strings).map(([language, table]) => [`content/${id}/string_${language}.json`, JSON.stringify(table)]),
    [`localized/localized-${id}.json`, JSON.stringify(record)],
    [RECORD, JSON.stringify({ ...record, CONTENT_HASHES: Object.fromEntries(hashes) })],
  ]);
}

/** @param {string} file @param {string} data */
function write(file, data) {
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, data);
}

export function buildCourse() {
  const course = readSources();
  const emoji = readEmoji();
  const problems = findProblems(course, emoji);
  if (problems.length) throw new Error(`The course cannot be built:\n${problems.map((problem) => `- ${problem}`).join('\n')}`);

  // Built beside the old one, so that a running app never reads half a course.
  const folder = `${DATA}-${process.pid}`;
  cpSync(join(COURSE, 'pictures'), join(folder, 'assets/images'), { recursive: true });
  cpSync(join(COURSE, 'sounds'), join(folder, 'assets/sounds', course.original, 'sound'), { recursive: true });
  cpSync(join(COURSE, 'uisounds'), join(folder, 'assets/uisounds'), { recursive: true });
  for (const [path, svg] of drawPictures(course, emoji)) write(join(folder, 'assets/images', path), svg);
  for (const [path, text] of Object.entries(textFiles(course))) write(join(folder, path), text);
  rmSync(DATA, { recursive: true, force: true });
  renameSync(folder, DATA);
}

if (process.argv[1] === fileURLToPath(import.meta.url) && !isCourseBuilt()) buildCourse();
