import '../../../test/phone';
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { files as phoneFolder } from '../../platform/files/files';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { readLocalized } from '../localization/LocalizedRecord';
import { DB } from './DB';
import { DBSQL } from './DBSQL';
import { inTurn } from './opening/inTurn';
import { course, fetched, files, startSpanish } from './opening/testFiles';

beforeEach(() => {
  localStorage.clear();
  window.phone.become('android');
  files.zorv_content_ = course('old');
});

afterEach(async () => {
  await inTurn(async () => DBSQL.database?.remove());
  DBSQL.database = undefined;
  vi.unstubAllGlobals();
});

/** Starts the app anew. Answers how many content files it has read, and the translation on its card. */
async function start(record: object, language = 'en') {
  await inTurn(async () => DBSQL.database?.close());
  DBSQL.database = undefined;
  fetched.length = 0;
  await startSpanish(record);
  Localization.translationLoaded = language;
  await DB.init();
  return [fetched.length, (await DBSQL.select('SELECT translation FROM card'))[0]!.translation];
}

it('on a phone the course is loaded again only when it has to be', async () => {
  expect(await start({ VERSION: '1.0' })).toEqual([1, 'old in English']);
  files.zorv_content_ = course('new');
  expect(await start({ VERSION: '1.0' })).toEqual([0, 'old in English']);
  expect(await start({ VERSION: '1.1' })).toEqual([1, 'new in English']);
  await DBSQL.run('DELETE FROM category');
  expect(await start({ VERSION: '1.1' })).toEqual([1, 'new in English']);
  await DBSQL.run('DROP TABLE card');
  expect(await start({ VERSION: '1.1' })).toEqual([1, 'new in English']);
  expect(await start({ VERSION: '1.1' }, 'fr')).toEqual([1, 'new in French']);
});

it('an import that has failed is made at the next start', async () => {
  await start({ VERSION: '1.0' });
  files.zorv_content_ = { cards: 'none' };
  await expect(start({ VERSION: '1.1' })).rejects.toMatchObject({ code: 'damaged' });
  files.zorv_content_ = course('new');
  expect(await start({ VERSION: '1.1' })).toEqual([1, 'new in English']);
});

it('a scheduled reload is made once, and waits until it has succeeded for the course that the learner uses', async () => {
  await start({});
  LocalParams.scheduleContentReload();
  files.zorv_content_ = { cards: 'none' };
  await expect(start({})).rejects.toMatchObject({ code: 'damaged' });
  files.zorv_content_ = course('new');
  LocalParams.setUserCurrentLeaningLang('pt');
  await start({});
  LocalParams.setUserCurrentLeaningLang('es');
  expect(await start({})).toEqual([1, 'new in English']);
  expect(await start({})).toEqual([0, 'new in English']);
});

it.each([
  // phone, whether the course is the container, version of an older installation → name, at this start and at the next
  ['android', false, '10.2', 'zorvDB'],
  ['ios', false, '10.1', 'zorvDB_es'],
  ['ios', true, '10.1', 'zorvDB'],
  ['ios', true, '10.2', 'zorvDB_es'],
] as const)('%s, container %s, from %s: the file is %s', async (platform, CONTAINER_APP, installed, name) => {
  window.phone.become(platform);
  LocalParams.setContentVersionNumber(installed);
  for (const _ of ['this start', 'the next']) {
    await start({ VERSION: '11.0', CONTAINER_APP });
    expect(DB.getCurrentDatabaseName()).toBe(name);
  }
});

it('on Android too another course has a file and a version of its own', async () => {
  await start({ VERSION: '1.0' });
  await DBSQL.run("UPDATE stat SET value = '7'");
  Localization.LOCALIZED = readLocalized({ ...Localization.LOCALIZED, LANGUAGE_ORIGINAL: 'pt', VERSION: '2.0' });
  await DB.init({ forceRecreate: true });
  expect([DB.getCurrentDatabaseName(), await DBSQL.select('SELECT DISTINCT value FROM stat')]).toEqual(['zorvDB_pt', [{ value: '0' }]]);
  expect(await start({ VERSION: '1.0' })).toEqual([0, 'old in English']);
});

it('an iPhone reads another course from the file that was downloaded', async () => {
  window.phone.become('ios');
  await start({});
  Localization.LOCALIZED = readLocalized({ ...Localization.LOCALIZED, LANGUAGE_ORIGINAL: 'it' });
  const path = 'Kavatrilo/it/content/zorv_content_en_it.json';
  const switchWith = async (text: string) => {
    await phoneFolder.write(path, new Blob([text]));
    await DB.init({ forceRecreate: true });
  };
  onTestFinished(() => phoneFolder.remove(path));
  await expect(DB.init({ forceRecreate: true })).rejects.toMatchObject({ code: 'unreachable' });
  await expect(switchWith('{"cards":[')).rejects.toMatchObject({ code: 'damaged' });
  await switchWith(JSON.stringify(course('downloaded')));
  expect(await DBSQL.select('SELECT translation FROM card')).toEqual([{ translation: 'downloaded in English' }]);
});

it('after certain upgrades the app is asked, once, to look for newer content', async () => {
  const asked = vi.fn();
  onTestFinished(Localization.on('forceDBReloadDueToUpgrade', asked));
  for (const VERSION of ['10.6', '10.70', '10.70', '10.80']) await start({ VERSION });
  expect(asked.mock.calls).toEqual([[{ delay: 2000 }]]);
});
