import { expect, it } from 'vitest';
import { DBSQL } from './DBSQL';
import { SQLB } from './SQLB';
import { openTestCourse } from './testCourse';

it('a course has its tables, view and indexes under the names that are stored and synced', async () => {
  await openTestCourse();
  const rows = await DBSQL.select("SELECT name FROM sqlite_master WHERE type != 'trigger' AND name NOT GLOB 'sqlite_*' ORDER BY name");
  expect(rows.map(({ name }) => name)).toEqual([
    ...['card', 'card_stat', 'category', 'index_card_selectToReview', 'index_card_toLearn', 'index_cardcategory', 'index_category'],
    ...['index_sync_key', 'index_tags', 'stat', 'sync_note', 'sync_state', 'touched'],
    ...['unified_category_view', 'user_card', 'user_category', 'user_variable', 'variable'],
  ]);
});

it("the learner's categories stand beside those of the course, under ids of their own", async () => {
  await openTestCourse({ categories: [{}] });
  await DBSQL.run("INSERT INTO user_category (name, father_cat_id) VALUES ('Mine', 'userCat_800')");
  expect(await DBSQL.select('SELECT id, name, is_user_cat FROM unified_category_view ORDER BY id')).toEqual([
    { id: '100', name: 'en 100', is_user_cat: 0 },
    { id: '90000001', name: 'Mine', is_user_cat: 1 },
  ]);
});

it('of a row object only the columns of the table reach the SQL', async () => {
  await openTestCourse({ cards: [{ es: 'old' }] });
  const row = { id: 1, original: 'new', tags: undefined, 'level" = 9, "id': 7, toString: 'x' };
  await DBSQL.run(...SQLB.buildInsertSQL('card', row, true));
  expect(await DBSQL.select('SELECT original FROM card')).toEqual([{ original: 'old' }]);
  const [update, values] = SQLB.buildUpdateSQL('card', row);
  await DBSQL.run(`${update} WHERE id = ?`, [...values, 1]);
  expect(await DBSQL.select('SELECT id, original, tags, level FROM card')).toEqual([{ id: 1, original: 'new', tags: '', level: 1 }]);
  expect(() => SQLB.buildUpdateSQL('card', { toString: 'x' })).toThrow();
});
