/*
 * Evaluates the generated CASE expression in the database, one card at a time.
 */
import { expect, it } from 'vitest';
import { DBSQL } from '../DBSQL';
import { openTestCourse } from '../testCourse';
import { shiftedLevel } from './levels';

it.each([
  // tags, level → level for someone at level 3
  ['lvl_down', 10, 5],
  ['lvl_down', 6, 3],
  ['lvl_down', 2, 2],
  ['lvl_up', 3, 8],
  ['lvl_up', 2, 2],
  ['lvl_up,lvl_down', 10, 5],
  ['lvl_up', null, null],
  [null, 4, 4],
])('moves a card with the tags "%s" from level %j to %j', async (tags, level, expected) => {
  await openTestCourse({ cards: [{ tags, level }] });
  // The order of the keys decides for a card with both tags: lowering comes first, so 10 becomes
  // min(10, max(3, 5)) = 5. The other way round it would become 15.
  const { sql, params } = shiftedLevel({ lvl_down: '-5', lvl_up: '+5' }, 3);
  expect(await DBSQL.select(`SELECT ${sql} AS level FROM card`, params)).toEqual([{ level: expected }]);
});
