import '../../../test/phone';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { course, fetched, files, startSpanish } from './build/testFiles';
import { DB } from './DB';
import { DBSQL } from './DBSQL';

beforeEach(() => localStorage.clear());

afterEach(async () => {
  await DBSQL.database?.remove();
  vi.unstubAllGlobals();
});

it('on a phone the course is loaded again only when it has to be', async () => {
  const start = async (record: object) => {
    await DBSQL.database?.close();
    DBSQL.database = undefined;
    fetched.length = 0;
    await startSpanish(record);
    await DB.init();
    return [fetched.length, (await DBSQL.select('SELECT original FROM card'))[0]!.original];
  };
  files.zorv_content_en = course('old');
  expect(await start({ VERSION: '1.0' })).toEqual([1, 'old']);
  files.zorv_content_en = course('new');
  expect(await start({ VERSION: '1.0' })).toEqual([0, 'old']);
  expect(await start({ VERSION: '1.1' })).toEqual([1, 'new']);
  await DBSQL.run('DELETE FROM category');
  expect(await start({ VERSION: '1.1' })).toEqual([1, 'new']);
});
