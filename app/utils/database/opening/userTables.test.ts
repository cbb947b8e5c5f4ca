/*
 * Runs prepareUserTables against real SQLite databases in three starting states: empty, partly
 * built by hand, and with an older change-tracking table. Each case writes rows before or between
 * runs, then reads them back, so it shows both what a run adds and what it leaves alone.
 */
import { expect, it } from 'vitest';
import { PageSqlite } from '../../../platform/sql/PageSqlite';
import { SqlDatabase } from '../../../platform/sql/SqlDatabase';
import { createTable } from '../schema';
import { prepareUserTables } from './userTables';

const bilingual = { monolingual: false, hasPronunciation: false };
const seeds = 'SELECT name, value FROM stat UNION ALL SELECT name, value FROM variable ORDER BY name';

it('a new database gets all tables and their first rows, once', async () => {
  const database = new SqlDatabase(await PageSqlite.open());
  await prepareUserTables(database, bilingual);
  // A changed value shows whether the second run overwrites seeds or adds them again.
  await database.run("UPDATE stat SET value = '7' WHERE name = 'nbCardKnown'");
  await prepareUserTables(database, bilingual);
  const { rows } = await database.run(seeds);
  // SQLite sorts by bytes here, so the capital F comes before the lowercase names.
  expect(rows.map(({ name }) => name)).toEqual([
    ...['FirstRunTime', 'dailyAppTime', 'lastReviewDate', 'nbCardKnown', 'nbCardMature', 'nbCardReviewed', 'nbDayRegularity'],
  ]);
  expect(rows).toContainEqual({ name: 'nbCardKnown', value: '7' });
});

it('tables of an earlier version, or of a course of another kind, keep their rows and get what they lack', async () => {
  const database = new SqlDatabase(await PageSqlite.open());
  await database.run(createTable('card_stat', bilingual).replace(', "favourite" BOOLEAN', ''));
  // The id and 16 zeros must match the column count, so this insert fails if the replace above
  // removed nothing.
  await database.run(`INSERT INTO card_stat VALUES (5, ${Array(16).fill(0)})`);
  await prepareUserTables(database, { ...bilingual, monolingual: true });
  await database.run("INSERT INTO user_card (original, translation) VALUES ('cat', 'a small animal')");
  await prepareUserTables(database, bilingual);
  // The seed row holds id 90000000, so the learner's first card gets 90000001. The column es
  // exists only since the bilingual run.
  await database.run("UPDATE user_card SET es = 'gato' WHERE id = 90000001");
  expect((await database.run('SELECT card_id, favourite FROM card_stat')).rows).toEqual([{ card_id: 5, favourite: null }]);
  expect((await database.run('SELECT original, es FROM user_card WHERE id > 90000000')).rows).toEqual([{ original: 'cat', es: 'gato' }]);
});

it('the file of a version whose marks had no time keeps them, and notes the time from now on', async () => {
  const database = new SqlDatabase(await PageSqlite.open());
  await database.batch([
    [createTable('stat', bilingual)],
    ['CREATE TABLE touched (mark INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT, id, UNIQUE (name, id))'],
    [`CREATE TRIGGER "touched stat INSERT" AFTER INSERT ON stat BEGIN INSERT INTO touched (name, id) VALUES ('stat', NEW.id); END`],
    ["INSERT INTO stat (name) VALUES ('old')"],
  ]);
  const startMs = Date.now();
  await prepareUserTables(database, bilingual);
  // Id 1 is the old row's mark and id 2 the first seeded statistic's. Comparing a missing time
  // yields null, not 0.
  const { rows } = await database.run("SELECT time >= ? AS isNew FROM touched WHERE name = 'stat' AND id < 3 ORDER BY id", [startMs]);
  expect(rows).toEqual([{ isNew: null }, { isNew: 1 }]);
});
