import { beforeEach, describe, expect, it } from 'vitest';
import { DBImporter } from './DBImporter';
import { DBSQL } from './DBSQL';
import type { Content } from './opening/contentStatements';
import { openTestCourse, type TestCourse } from './testCourse';

const firstCard = async () => (await DBSQL.select('SELECT * FROM card ORDER BY id'))[0];

describe('an entry of the content file', () => {
  const monolingual: TestCourse['localized'] = { LANGUAGE_ORIGINAL: 'en', TRANSLATION_AVAILABLE: [] };

  it.each<[string, TestCourse['localized'], object, object]>([
    [
      'has its texts by language',
      {},
      { es: 'hola', en: 'hello', fr: 'salut', txt_es: '¡Hola!', txt_en: 'Hello!', trans_es: 'ola', trans_txt_es: '¡ola!' },
      {
        original: 'hola',
        translation: 'hello',
        txt_original: '¡Hola!',
        txt_translation: 'Hello!',
        trans_original: 'ola',
        trans_txt_original: '¡ola!',
      },
    ],
    [
      'or as the card record names them',
      {},
      { original: 'hola', translation: 'hello', moreTxt: '¡Hola!' },
      { original: 'hola', translation: 'hello', txt_original: '¡Hola!', txt_translation: null },
    ],
    ['may lack texts', {}, { es: undefined, en: undefined }, { original: '', translation: '', txt_original: null }],
    [
      'is explained by a definition in a monolingual course',
      monolingual,
      { en: 'cat', en_def: 'a small animal', txt_en: 'The cat sleeps.' },
      { original: 'cat', translation: 'a small animal', txt_original: 'The cat sleeps.' },
    ],
    [
      'unless it is of another type',
      monolingual,
      { typeCard: 'PAGE', en: undefined, all: 'Animals', txt_all: '<p>Cats</p>', en_def: 'no' },
      { original: '', translation: 'Animals', txt_translation: '<p>Cats</p>' },
    ],
    ['may be in a language in which no own cards can be', { LANGUAGE_ORIGINAL: 'nl' }, { nl: 'hallo' }, { original: 'hallo' }],
    ['has a pronunciation where the course has it', { HAS_PRONOUNCIATION: true }, { phon: 'ˈola' }, { phon: 'ˈola' }],
    ['can carry what no column is there for', {}, { phon: 'ˈola', uid: 'x', 'id) VALUES (1); --': 'x' }, { id: 1 }],
    [
      'credits its image',
      {},
      { licence: { user: 'Ann', url: 'https://example.org' }, level: '12', row: 'null' },
      { licence: '{"user":"Ann","url":"https://example.org"}', level: 12, row: 'null' },
    ],
  ])('%s', async (_, localized, entry, row) => {
    await openTestCourse({ localized, cards: [{ ...entry }] });
    expect(await firstCard()).toMatchObject(row);
  });
});

it('of cards with the same id the last counts, of categories the first', async () => {
  await openTestCourse({
    cards: [{ id: '1', es: 'old' }, { id: '2' }, { id: '1', es: 'new' }],
    categories: [
      { id: '100', name_en: 'first' },
      { id: '100', name_en: 'second' },
    ],
  });
  expect(await DBSQL.select('SELECT id, original FROM card')).toEqual([
    { id: 1, original: 'new' },
    { id: 2, original: 'es 2' },
  ]);
  expect(await DBSQL.select('SELECT name FROM unified_category_view')).toEqual([{ name: 'first' }]);
});

describe('the old course stays', () => {
  beforeEach(async () => void (await openTestCourse({ cards: [{ es: 'old' }], categories: [{}] })));

  it.each<[string, () => Promise<Content>]>([
    ['when the new one cannot be read', () => Promise.reject(new Error('offline'))],
    ['when a row of it cannot be stored', async () => ({ cards: [{ id: '7', es: 'new' }, { id: 'seven' }], categories: [{ id: '100' }] })],
  ])('%s', async (_, read) => {
    await expect(DBImporter.importContent(DBSQL, read)).rejects.toThrow();
    expect(await firstCard()).toMatchObject({ id: 1, original: 'old' });
    expect(await DBSQL.select('SELECT id FROM unified_category_view')).toHaveLength(1);
  });
});

describe("the learner's cards", () => {
  const course = {
    cards: [
      {
        id: '5',
        es: 'hola',
        txt_es: '¡Hola!',
        trans_es: 'ola',
        trans_txt_es: '¡ola!',
        row: '3',
        pack_id: 'pack_1',
        lvlSpeak: '4',
        flags: 'f',
        phon: 'p',
      },
    ],
    localized: { HAS_PRONOUNCIATION: true },
  };
  const copy = async () => {
    await DBImporter.importUserCards();
    await DBImporter.relinkZorvContent();
  };

  it('replace what a learner can edit, and nothing else', async () => {
    await openTestCourse(course);
    await DBSQL.run("INSERT INTO user_card (id, es, txt_es, en, level) VALUES (5, 'hola', '¡Hola, Ana!', 'hi', 2)");
    await copy();
    await copy();
    expect(await firstCard()).toMatchObject({
      ...{ original: 'hola', txt_original: '¡Hola, Ana!', translation: 'hi', level: 2, linked_card: '5', tags: null },
      ...{ row: 3, pack_id: 'pack_1', lvlSpeak: 4, flags: 'f', phon: 'p', trans_original: 'ola', trans_txt_original: null },
    });
  });

  it('show in the language in which they were written, linked to their progress', async () => {
    await openTestCourse(course);
    const { insertId } = await DBSQL.run("INSERT INTO user_card (es, en, card_stat_id) VALUES ('gato', 'cat', 1)");
    expect(insertId).toBe(90000001);
    await DBSQL.run("INSERT INTO user_card (es, fr) VALUES ('perro', 'chien')");
    const values = Array(16).fill(0);
    await DBSQL.run(`INSERT INTO card_stat VALUES (90000001, ${values}, NULL)`);
    await copy();
    expect(await DBSQL.select('SELECT id, original, card_stat_id FROM card')).toEqual([
      { id: 5, original: 'hola', card_stat_id: null },
      { id: 90000001, original: 'gato', card_stat_id: 90000001 },
    ]);
  });
});
