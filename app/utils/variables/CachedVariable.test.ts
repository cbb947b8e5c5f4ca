import { beforeEach, expect, it, vi } from 'vitest';
import { Logger } from '../base/Logger';
import { DBSQL } from '../database/DBSQL';
import { openTestCourse } from '../database/testCourse';
import { CachedVariable } from './CachedVariable';
import { VariableScope } from './VariableScope';

const { USER_SCOPE } = VariableScope;
const storedIn = async (table: string, name: string) =>
  (await DBSQL.select<{ value: string }>(`SELECT value FROM ${table} WHERE name = ?`, [name]))[0]?.value;
const store = (name: string, value: string) => DBSQL.run('INSERT INTO variable (name, value) VALUES (?, ?)', [name, value]);

beforeEach(async () => {
  vi.spyOn(Logger, 'error').mockReturnValue();
  vi.spyOn(Logger, 'warn').mockReturnValue();
  await openTestCourse();
  CachedVariable.clearAllAndReset();
});

it('reads a new value at once, and its text after a reload', async () => {
  await CachedVariable.init();
  const saved = [CachedVariable.set('Level', 6), CachedVariable.set('isImagesEnabled', false)];
  expect([CachedVariable.get('Level'), CachedVariable.get('isImagesEnabled')]).toEqual([6, false]);
  await Promise.all(saved);
  await CachedVariable.loadAll();
  expect([CachedVariable.get('Level'), CachedVariable.get('isImagesEnabled')]).toEqual(['6', false]);
});

it.each([
  // stored, set → after it
  ['5', 5, '5'],
  ['5', 6, 6],
  ['5', ' 5', ' 5'],
  ['true', 1, true],
  ['true', 'true', 'true'],
  ['false', '', false],
  ['false', null, null],
])('with %j stored, setting %j leaves %j', async (stored, value, after) => {
  await store('name', stored);
  await CachedVariable.init();
  await CachedVariable.set('name', value);
  expect(CachedVariable.get('name')).toBe(after);
  expect(await storedIn('variable', 'name')).toBe(`${after ?? stored}`);
});

it('keeps what comes before the load only when it is clear whose it is', async () => {
  await CachedVariable.set('dropped', 1);
  await CachedVariable.set('otherCourse', 1, undefined, 'fr');
  await CachedVariable.set('thisCourse', 1, undefined, 'es');
  await CachedVariable.set('gender', 'f', USER_SCOPE);
  await CachedVariable.set('gender', 'm', USER_SCOPE);
  expect(CachedVariable.get('gender')).toBeUndefined();
  await CachedVariable.init();
  expect(['dropped', 'otherCourse', 'thisCourse', 'gender'].map(CachedVariable.get)).toEqual([undefined, undefined, 1, 'f']);
  expect(await storedIn('variable', 'thisCourse')).toBe('1');
  expect(await storedIn('user_variable', 'gender')).toBe('f');
});

it('brings the stored value back when writes fail', async () => {
  await store('Level', '3');
  await CachedVariable.init();
  await DBSQL.run('DROP TABLE variable');
  const writes = [CachedVariable.set('Level', 4), CachedVariable.remove('Level'), CachedVariable.set('new', 1)];
  expect(CachedVariable.get('Level')).toBeUndefined();
  expect((await Promise.allSettled(writes)).map(({ status }) => status)).toEqual(['rejected', 'rejected', 'rejected']);
  expect([CachedVariable.get('Level'), CachedVariable.get('new')]).toEqual(['3', undefined]);
});

it('does not let a load undo what is set meanwhile', async () => {
  await store('Level', '3');
  await CachedVariable.init();
  const load = CachedVariable.loadAll();
  await Promise.all([CachedVariable.set('Level', 4), load]);
  expect(CachedVariable.get('Level')).toBe(4);
});

it('takes the learner along to another course, which keeps its own values', async () => {
  await CachedVariable.init();
  await CachedVariable.set('Level', 7);
  await CachedVariable.set('wizard-shown', true);
  await CachedVariable.set('userEmail', 'old@example.org');
  await CachedVariable.set('firstname', 'Ada', USER_SCOPE);
  await CachedVariable.set('motto', 'Onwards', USER_SCOPE);
  CachedVariable.addVariableToRetain('motto');
  const lateLoad = CachedVariable.loadAll();

  CachedVariable.clearAllAndReset();
  await openTestCourse();
  await store('userEmail', 'new@example.org');
  await store('own', 'stored');
  await Promise.all([CachedVariable.init(), CachedVariable.set('own', 'meanwhile'), CachedVariable.set('new', 'meanwhile')]);
  expect([CachedVariable.get('own'), await storedIn('variable', 'new')]).toEqual(['stored', 'meanwhile']);
  await lateLoad;
  expect(['Level', 'wizard-shown', 'userEmail', 'firstname'].map(CachedVariable.get)).toEqual([undefined, true, 'new@example.org', 'Ada']);
  expect([await storedIn('user_variable', 'firstname'), await storedIn('user_variable', 'motto')]).toEqual(['Ada', 'Onwards']);
  expect(await storedIn('variable', 'userEmail')).toBe('new@example.org');
});

it('counts as loaded, once, when the variables cannot be read', async () => {
  const loaded = vi.fn();
  const stop = CachedVariable.on('loaded', loaded);
  await DBSQL.run('DROP TABLE user_variable');
  await CachedVariable.init();
  await CachedVariable.init();
  stop();
  expect(loaded).toHaveBeenCalledOnce();
  expect(CachedVariable.getValueOrDefault('Level', 0)).toBe(0);
});
