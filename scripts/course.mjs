// Builds data/ from course/ when something there has changed: node scripts/course.mjs
// All courses are built. The app starts in the one that the variable COURSE names, or in the first.
import { createHash } from 'node:crypto';
import { cpSync, existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { findProblems } from './course/check.mjs';
import { courseContent } from './course/content.mjs';
import { drawPictures, readEmoji } from './course/pictures.mjs';
import { COURSE, chosenCourse, readCourses } from './course/sources.mjs';

/** @typedef {import('./course/sources.mjs').Sources} Sources */

/** @param {string} path */
const here = (path) => fileURLToPath(new URL(path, import.meta.url));
const DATA = here('../data');
const RECORD = 'localized.json';

/** @param {string} path */
const changedAt = (path) => (existsSync(path) ? statSync(path).mtimeMs : 0);

/** The record is written last, so its time is that of the whole build. */
function isCourseBuilt() {
  /** @param {string} folder */
  const within = (folder) => [folder, ...readdirSync(folder, { recursive: true }).map((name) => join(folder, String(name)))];
  const sources = [here('course.mjs'), ...within(here('course')), ...within(COURSE)];
  if (!sources.every((file) => changedAt(file) < changedAt(join(DATA, RECORD)))) return false;
  const [builtFor] = JSON.parse(readFileSync(join(DATA, RECORD), 'utf8')).BUILT_COURSES;
  return builtFor === chosenCourse(readCourses()).id;
}

/** @param {Sources} course @returns {{ record: object, files: [path: string, text: string][] }} */
function textFiles(course) {
  const { id, languages, published, strings } = course;
  /** @type {[string, string][]} */
  const files = [];
  /** @type {Record<string, string>} */
  const hashes = {};
  for (const language of languages) {
    const content = JSON.stringify(courseContent(course, language));
    hashes[language] = createHash('sha1').update(content).digest('hex');
    files.push([`content/${id}/zorv_content_${language}_${id}.json`, content]);
    files.push([`content/${id}/string_${language}.json`, JSON.stringify(strings[language])]);
  }
  const record = { ...course.record, BUILD_NUMBER: String(published.getTime() / 1000), CONTENT_HASHES: hashes };
  return { record, files: [...files, [`localized/localized-${id}.json`, JSON.stringify(record)]] };
}

/** @param {string} file @param {string} data */
function write(file, data) {
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, data);
}

/** Writes all courses into the folder. @param {string} folder @param {string} [shippedId] the course that the app starts in */
export function writeCourses(folder, shippedId) {
  const courses = readCourses();
  const shipped = chosenCourse(courses, shippedId);
  const emoji = readEmoji();
  const problems = courses.flatMap((course) => findProblems(course, emoji).map((problem) => `- ${course.id}: ${problem}`));
  if (problems.length) throw new Error(`The courses cannot be built:\n${problems.join('\n')}`);

  cpSync(join(COURSE, 'pictures'), join(folder, 'assets/images'), { recursive: true });
  cpSync(join(COURSE, 'uisounds'), join(folder, 'assets/uisounds'), { recursive: true });
  for (const course of courses) {
    const sounds = join(COURSE, course.folder, 'sounds');
    if (course.sounds.size) cpSync(sounds, join(folder, 'assets/sounds', course.original, 'sound'), { recursive: true });
    for (const [path, svg] of drawPictures(course, emoji)) write(join(folder, 'assets/images', path), svg);
    for (const [path, text] of textFiles(course).files) write(join(folder, path), text);
  }
  const BUILT_COURSES = [...new Set([shipped, ...courses].map(({ id }) => id))];
  write(join(folder, RECORD), JSON.stringify({ ...textFiles(shipped).record, BUILT_COURSES }));
}

function buildCourse() {
  // Built beside the old one, so that a running app never reads half a course.
  const folder = `${DATA}-${process.pid}`;
  writeCourses(folder);
  rmSync(DATA, { recursive: true, force: true });
  renameSync(folder, DATA);
}

if (process.argv[1] === fileURLToPath(import.meta.url) && !isCourseBuilt()) buildCourse();
