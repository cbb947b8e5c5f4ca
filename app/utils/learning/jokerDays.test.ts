import { expect, it } from 'vitest';
import { Util } from '../base/Util';
import { DBSQL } from '../database/DBSQL';
import { openTestCourse } from '../database/testCourse';
import { CachedVariable } from '../variables/CachedVariable';

it('waits for the variables, and stores the default once', async () => {
  const days = Util.getCurrentJokerBreaks();
  await openTestCourse();
  await CachedVariable.init();
  expect(await days).toBe(0);
  const stored = await DBSQL.select("SELECT value FROM variable WHERE name = 'learningStreakJokerDays'");
  expect(stored).toEqual([{ value: '0' }]);

  await CachedVariable.set('learningStreakJokerDays', '3');
  expect(await Util.getCurrentJokerBreaks()).toBe(3);
});
