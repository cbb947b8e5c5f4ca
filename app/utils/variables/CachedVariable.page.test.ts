import { expect, it, vi } from 'vitest';
import { openDatabase } from '../../platform/sql/openDatabase';
import { DBSQL } from '../database/DBSQL';
import { USER_TABLES } from '../database/schema';
import { CachedVariable } from './CachedVariable';

it('agrees with the open database when the browser has no room for a change', async () => {
  DBSQL.database = await openDatabase('full');
  await DBSQL.run('CREATE TABLE variable (name TEXT PRIMARY KEY, value TEXT)');
  await DBSQL.run('CREATE TABLE user_variable (name TEXT PRIMARY KEY, value TEXT)');
  await DBSQL.database.keep({ variable: USER_TABLES.variable });
  await CachedVariable.init();
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('No room', 'QuotaExceededError');
  });

  await expect(CachedVariable.set('Level', 5)).rejects.toMatchObject({ code: 'notKept' });
  expect(CachedVariable.get('Level')).toBe(5);
  await CachedVariable.loadAll();
  expect(CachedVariable.get('Level')).toBe('5');
  put.mockRestore();
  await DBSQL.database.remove();
});
