import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { keptTexts } from '../../platform/keptTexts';
import { Localization } from '../localization/Localization';
import { readLocalized } from '../localization/LocalizedRecord';
import { CachedVariable } from '../variables/CachedVariable';
import { DB } from './DB';
import { DBCreator } from './DBCreator';
import { DBSQL } from './DBSQL';
import { inTurn } from './opening/inTurn';
import { openCourse } from './opening/openCourse';
import { course, files, startSpanish } from './opening/testFiles';

const cards = async () => (await DBSQL.select('SELECT original FROM card')).map(({ original }) => original);

/** What a reload leaves of the page: nothing. */
const reload = () =>
  inTurn(async () => {
    await DBSQL.database?.close();
    DBSQL.database = undefined;
  });

beforeEach(async () => {
  await startSpanish();
  files['data/content/es/zorv_content_en'] = course('hola');
  files['data/content/es/zorv_content_fr'] = course('hola');
  await DB.init();
  await CachedVariable.loadAll({ dropMissing: true });
});

afterEach(async () => {
  await inTurn(async () => DBSQL.database?.remove());
  DBSQL.database = undefined;
  localStorage.clear();
  await keptTexts.remove('zorv_content_en_es.json');
  vi.unstubAllGlobals();
});

it('after a reload the course is there again, and what the learner did', async () => {
  await DBSQL.run("INSERT INTO user_card (es, en) VALUES ('gato', 'cat')");
  await DBSQL.run("UPDATE stat SET value = '7' WHERE name = 'nbCardKnown'");
  await reload();
  await DB.init();
  expect(await cards()).toEqual(['hola', 'gato']);
  expect(await DBSQL.select("SELECT value FROM stat WHERE name = 'nbCardKnown'")).toEqual([{ value: '7' }]);
});

it('the cards follow the interface language; when their file is missing, both stay', async () => {
  const translation = async () => (await DBSQL.select('SELECT translation FROM card'))[0]!.translation;
  await Localization.changeTranslationLanguage('fr');
  expect(await translation()).toBe('hola in French');
  files['data/content/es/zorv_content_en'] = undefined;
  await expect(Localization.changeTranslationLanguage('en')).rejects.toMatchObject({ code: 'unreachable' });
  expect([await translation(), Localization.getLoadedTranslationLang()]).toEqual(['hola in French', 'fr']);
});

it('a fetched update is what gets loaded again, until the app brings something newer', async () => {
  files['web/es/zorv_content_en_es.json'] = course('updated', '2000');
  await DBCreator.getUpdatedContentFromS3();
  expect(await cards()).toEqual(['updated']);
  expect(CachedVariable.get('export_date')).toBe('2000');

  for (const [build, exportDate, expected] of [
    ['1', '1000', 'updated'],
    ['2', '1500', 'updated'],
    ['3', '3000', 'shipped'],
  ] as const) {
    await reload();
    files['data/content/es/zorv_content_en'] = course('shipped', exportDate);
    await startSpanish({ BUILD_NUMBER: build });
    await DB.init();
    expect(await cards()).toEqual([expected]);
  }
  await CachedVariable.loadAll();
  await vi.waitFor(() => expect(CachedVariable.get('export_date')).toBe('3000'));
});

it.each([
  ['empty', { cards: [], categories: [] }],
  ['without a category', { ...course('updated'), categories: [] }],
  ['of the other interface language', { ...course(''), cards: [{ id: '1', es: 'hola', fr: 'salut' }] }],
])('an update that is %s counts as damaged, also where an earlier version has kept it', async (_, content) => {
  files['web/es/zorv_content_en_es.json'] = { ...content, export_date: '2000' };
  await expect(DBCreator.getUpdatedContentFromS3()).rejects.toMatchObject({ code: 'damaged' });
  expect(await cards()).toEqual(['hola']);

  await keptTexts.write('zorv_content_en_es.json', JSON.stringify({ content: { ...content, export_date: '2000' } }));
  await reload();
  await DB.init();
  expect(await DBSQL.select('SELECT translation FROM card')).toEqual([{ translation: 'hola in English' }]);
});

it('an update that is older than what the app brings is not loaded again', async () => {
  files['export/en/es/web'] = course('stale', '500');
  await DBCreator.loadLatestContent();
  await reload();
  await DB.init();
  expect(await cards()).toEqual(['hola']);
});

it('an update that fails leaves the course, and what the device has noted of it', async () => {
  const noted = { ...localStorage };
  Localization.LOCALIZED = readLocalized({ ...Localization.LOCALIZED, VERSION: '2.0' });
  files['web/es/zorv_content_en_es.json'] = { ...course('half', '2000'), cards: [{ id: '1', es: 'half' }, { id: 'no number' }] };
  await expect(DBCreator.getUpdatedContentFromS3()).rejects.toThrow();
  expect([await cards(), { ...localStorage }]).toEqual([['hola'], noted]);
  await DBCreator.updateOrPopulateDB();
  expect(await cards()).toEqual(['hola']);
});

it('a tab that takes its database back has what the other one did, and what is written meanwhile', async () => {
  await CachedVariable.set('userEmail', 'ann@example.org');
  const other = await openCourse({ takeOver: true });
  await other.run("DELETE FROM variable WHERE name = 'userEmail'");
  await DBSQL.database!.takenOver.when();

  const opening = DB.init({ takeOver: true });
  await other.takenOver.when();
  await Promise.all([opening, DBSQL.run("INSERT INTO user_card (es, en) VALUES ('gato', 'cat')")]);
  expect(CachedVariable.get('userEmail')).toBeUndefined();
  await reload();
  await DB.init();
  expect(await cards()).toEqual(['hola', 'gato']);
});

it('when the other tab has gone, what it did is there without taking the database over', async () => {
  const other = await openCourse({ takeOver: true });
  await DBSQL.database!.takenOver.when();
  await other.run("INSERT INTO user_card (es, en) VALUES ('gato', 'cat')");
  await other.close();
  await DB.init();
  expect(await cards()).toEqual(['hola', 'gato']);
});

it('each course has its own database, and a switch that fails leaves the old one in use', async () => {
  await CachedVariable.set('Level', 5);
  await CachedVariable.set('userEmail', 'ann@example.org');
  const spanish = Localization.LOCALIZED;
  Localization.LOCALIZED = readLocalized({ ...spanish, LANGUAGE_ORIGINAL: 'pt', HOSTED_APP: true });
  await expect(DB.init({ forceRecreate: true })).rejects.toMatchObject({ code: 'unreachable' });
  expect(await cards()).toEqual(['hola']);

  files['data/content/pt/zorv_content_en'] = course('olá');
  await DB.init({ forceRecreate: true });
  expect(await cards()).toEqual(['olá']);
  expect([CachedVariable.get('Level'), CachedVariable.get('userEmail')]).toEqual([undefined, 'ann@example.org']);
  await inTurn(() => DBSQL.database!.remove());
  DBSQL.database = undefined;

  Localization.LOCALIZED = spanish;
  await DB.init();
  await CachedVariable.loadAll();
  expect(CachedVariable.get('Level')).toBe('5');
});

it('builds of two courses on one host do not share what the learner did', async () => {
  await DBSQL.run("UPDATE stat SET value = '7'");
  await reload();
  files['data/content/pt/zorv_content_en'] = course('olá');
  await startSpanish({ LANGUAGE_ORIGINAL: 'pt' });
  await DB.init();
  expect(await DBSQL.select('SELECT DISTINCT value FROM stat')).toEqual([{ value: '0' }]);
});
