import { contentFile, courseContent } from './content.mjs';
import { readSources } from './sources.mjs';

/** Above every id of the course itself. */
const FIRST_COPY = 2_000_000;

/** Categories that stand for a theme. The others have a meaning of their own and exist once. @param {Record<string, any>} category */
const isTheme = ({ id, type }) => type === 'C' && /^\d+$/.test(id);

/**
 * A course of any size for benchmarks, the same at every call: the demo course, then copies of its words
 * under new ids, each copy with themes of its own. Texts are as long and as varied as in the demo course.
 * @param {{ cards: number }} size
 */
export function generateCourse({ cards: size }) {
  const course = readSources();
  const { cards, categories } = courseContent(course, course.languages[0] ?? course.original);
  const words = cards.filter((card) => card[course.original]);
  const themes = categories.filter(isTheme);
  const themeIds = new Set(themes.map(({ id }) => id));

  for (let copy = 1; cards.length < size; copy++) {
    /** @param {string} id */
    const inCopy = (id) => (themeIds.has(id) ? `${copy}0${id}` : id);
    for (const theme of themes) categories.push({ ...theme, id: inCopy(theme.id), father_cat_id: inCopy(theme.father_cat_id) });
    for (const card of words.slice(0, size - cards.length)) {
      const id = String(FIRST_COPY + copy * 100_000 + Number(card.id));
      cards.push({ ...card, id, category: inCopy(card.category), [course.original]: `${card[course.original]} ${copy}` });
    }
  }
  return contentFile(course.published, cards.slice(0, size), categories);
}
