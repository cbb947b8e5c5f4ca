/*
 * Checks the course sources themselves as well as the code that turns them into the app's content.
 * The first course is read once, and its French content, the emoji lookup and the sources are
 * shared by the tests below, so a test that changes something has to work on a copy. Problems come
 * from findProblems as a list of sentences: whole courses must give an empty list, and broken ones
 * must name their fault. The rest pins details of the content, the further course laid over the
 * first, and the made-up courses for benchmarks.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { describe, expect, it, onTestFinished } from 'vitest';
import { writeCourses } from '../course.mjs';
import { findProblems } from './check.mjs';
import { courseContent } from './content.mjs';
import { generateCourse } from './generate.mjs';
import { readEmoji } from './pictures.mjs';
import { chosenCourse, readCourses, readSources } from './sources.mjs';

const emoji = readEmoji();
const course = readSources();
const content = courseContent(course, 'fr');
/**
 * Finds pages as well as cards, because courseContent appends the pages to the same list.
 */
const cardOf = (id: string) => content.cards.find((card) => card.id === id);

// Compared with an empty list instead of counted, so that a failure prints the problems
// themselves.
it.each(readCourses())('the course $id holds together', (sources) => {
  expect(findProblems(sources, emoji)).toEqual([]);
});

describe('a further course', () => {
  // The id is passed, so the variable COURSE has no say in these tests.
  const french = chosenCourse(readCourses(), 'fr');
  const { cards, categories } = courseContent(french, 'en');

  // The overlay fills an empty cell from the first course's row of the same id, but drops name,
  // txt and title columns in languages that the further course does not list. Hence name_en
  // arrives here and name_fr does not.
  it('takes from the first what it does not say itself, in its own languages only', () => {
    const food = categories.find(({ id }) => id === '200300');
    expect(food).toMatchObject({ image: 'croissant.svg', name_en: 'Food and drink', father_cat_id: '1673072' });
    expect(food).not.toHaveProperty('name_fr');
    expect(french.strings.en).toMatchObject({ Save: 'Save', endLearnPraise: expect.stringContaining('Très bien') });
    expect(french.pageHtml['140100.en.html']).toMatch(/zorv_fr\.png.*teaches you French/s);
  });

  // Each entry is searched as JSON, so every field counts, the markup of pages included. Keys with
  // LngName are left out because they name languages, Spanish among them. The pattern has no "é",
  // which French needs too.
  it('shows nothing of Spanish, and leads to no dialogue', () => {
    const strings = Object.entries(french.strings.en!).filter(([key]) => !key.startsWith('LngName'));
    const texts = [...cards, ...categories, ...strings].map((entry) => JSON.stringify(entry));
    expect(texts.filter((text) => /Spanish|Spain|espagn|[¡¿ñáíóú]|\bhola\b|gracias|por favor|#dialog/i.test(text))).toEqual([]);
  });

  it('can be the course that a build starts in, with the others on board', () => {
    const folder = mkdtempSync(join(tmpdir(), 'courses-'));
    // Registered before anything is written, so the folder also goes when writing or an
    // expectation fails.
    onTestFinished(() => rmSync(folder, { recursive: true }));
    writeCourses(folder, 'fr');
    const read = (path: string) => JSON.parse(readFileSync(join(folder, path), 'utf8'));
    expect(read('localized.json')).toEqual({ ...read('localized/localized-fr.json'), BUILT_COURSES: ['fr', 'es'] });
    expect(read('localized/localized-es.json').CONTENT_HASHES.en).not.toBe(read('localized.json').CONTENT_HASHES.en);
    // Pages have no "fr" field in this content, so the filter leaves the cards with a French text.
    // A missing recording makes readFileSync throw.
    expect(() =>
      cards.filter((card) => card.fr).map(({ id }) => readFileSync(join(folder, `assets/sounds/fr/sound/fr_${id}.mp3`))),
    ).not.toThrow();
  });

  it('is not replaced by the first when its name is mistyped', () => {
    expect(() => chosenCourse(readCourses(), 'fra')).toThrow('COURSE can be: es, fr');
  });
});

describe('a broken course is refused', () => {
  type Sources = ReturnType<typeof readSources>;
  // Answers the row itself, not a copy, so an assignment to its father changes the course it was
  // found in.
  const categoryOf = ({ categories }: Sources, id: string) => categories.find((category) => category.id === id)!;

  // What breakIt returns is ignored, so an assignment, a splice or a delete will do. The cases
  // with cards[0] rely on 10001 being the first row of the table.
  it.each<[problem: string, breakIt: (course: Sources) => unknown]>([
    ['card 10001: there is no category "1"', ({ cards }) => (cards[0]!.category = '1')],
    ['card 10001: there is no picture "internal/nothing.svg"', ({ cards }) => (cards[0]!.image = 'internal/nothing.svg')],
    ['card 10001: no text in "fr"', ({ cards }) => (cards[0]!.fr = '')],
    ['two cards or pages have the id 10002', ({ cards }) => (cards[0]!.id = '10002')],
    ['category 200100 is below itself', (sources) => (categoryOf(sources, '1673072').father_cat_id = '200100')],
    [
      '140200.en.html: there is no page "140400"',
      ({ pages }) =>
        pages.splice(
          pages.findIndex(({ id }) => id === '140400'),
          1,
        ),
    ],
    ['815256.fr.html: there is no interface text "Nada"', ({ pageHtml }) => (pageHtml['815256.fr.html'] += '<span class="string.Nada">')],
    ['140200.en.html: a text in "de", which is not of this course', ({ pageHtml }) => (pageHtml['140200.en.html'] += '<i lang="de">')],
    ['strings/fr.json: no text "Save"', ({ strings }) => delete strings.fr!.Save],
    ['sounds/es_1.mp3 belongs to no card', ({ sounds }) => sounds.add('es_1.mp3')],
  ])('%s', (problem, breakIt) => {
    // A deep copy, with its own rows and its own set of sounds. With a shallow one, each case
    // would leave its damage in the shared course for the next.
    const broken = structuredClone(course);
    breakIt(broken);
    // One break may cause several problems: a card renamed to 10002 also leaves nothing under
    // 10001. So the list need only contain the expected one.
    expect(findProblems(broken, emoji)).toContain(problem);
  });
});

it('gives each language its texts, and leaves out what is empty', () => {
  // Compares the whole entry, so a column of another language or an empty cell left in would fail.
  expect(cardOf('10001')).toEqual({
    id: '10001',
    category: '200110',
    level: '0',
    lvlSpeak: '0',
    es: 'hola',
    fr: 'salut, bonjour',
    txt_es: 'Hola, soy Marta.',
    txt_fr: 'Bonjour, je suis Marta.',
    tags: 'survival,gen_1900103',
    image: 'internal/waving-hand.svg',
    licence: { user: 'Microsoft Corporation', url: expect.stringMatching(/^https:/) },
    row: '1',
    flags: 'LITE',
  });
  expect(cardOf('1638810')).toMatchObject({
    fr: 'Bienvenue',
    txt_fr: expect.stringContaining('KavaTrilo'),
    genre: 'START_WIZARD',
    row: 'null',
  });
});

it('keeps the blank before a line break of a verb table, and the silence of lines without a sound', () => {
  expect(cardOf('11049')?.es).toContain('soy <br />eres');
  // The spread replaces the sounds for this call only. With the recording there, cardEntry empties
  // NOSOUND and the empty field drops out; with no sounds the mark stays.
  const silent = courseContent({ ...course, sounds: new Set() }, 'fr').cards.find(({ id }) => id === '30102');
  expect([cardOf('30102')?.typeCard, silent?.typeCard]).toEqual([undefined, 'NOSOUND']);
});

it('counts the cards of a category and of those below it', () => {
  const count = (id: string) => content.categories.find((category) => category.id === id)?.child_count;
  // Holds as long as 200100 has no cards of its own and just these three categories below it.
  expect(count('200100')).toBe(count('200110')! + count('200120')! + count('200130')!);
  // A missing category would give undefined, so 0 also shows that the category exists.
  expect(count('userCat_800')).toBe(0);
});

it('has packs whose old sounds the guide for hosts saves', () => {
  const packs = content.categories.filter(({ type }) => type === 'PACK').map(({ id }) => id);
  const guide = readFileSync('docs/hosting.md', 'utf8');
  // Order counts: the guide has to name each pack once, in the order of the category tables. Its
  // path is relative, so the tests must run from the project's root.
  expect([...guide.matchAll(/\/sounds\/[\d.]+-es-(\d+)\.zip/g)].map(([, id]) => id)).toEqual(packs);
});

it.each([50, 3000])('makes up a course of %i cards for benchmarks, the same each time', (size) => {
  const { cards, categories } = generateCourse({ cards: size });
  const known = new Set(categories.map(({ id }) => id));
  // A set as large as the size proves both the number of cards and that no id repeats. Copy 1 of
  // card 10001, for example, becomes 2000000 + 100000 + 10001 = 2110001.
  expect(new Set(cards.map(({ id }) => id)).size).toBe(size);
  expect(cards.every(({ category }) => known.has(category))).toBe(true);
  expect(generateCourse({ cards: size }).cards).toEqual(cards);
});
