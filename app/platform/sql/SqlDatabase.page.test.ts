import '../../../test/phone';
import { beforeEach, describe, expect, it } from 'vitest';
import { Latch } from '../Latch';
import { KeptRows } from './KeptRows';
import { PageSqlite } from './PageSqlite';
import { PhoneSqlite } from './PhoneSqlite';
import { SqlDatabase } from './SqlDatabase';
import type { SqlValue, Statement } from './SqlEngine';

const inPage = async (name: string) => new SqlDatabase(await PageSqlite.open(), await KeptRows.open(name));
const onPhone = (platform: 'android' | 'ios') => async (name: string) => {
  window.phone.become(platform);
  return new SqlDatabase(await PhoneSqlite.open(name));
};

const INSERT = 'INSERT INTO word (text, level) VALUES (?, ?)';

describe.each([
  { where: 'in the page', open: inPage },
  { where: 'on an Android phone', open: onPhone('android') },
  { where: 'on an iPhone', open: onPhone('ios') },
])('a database $where', ({ where, open }) => {
  /** As after a reload, when it was open before. */
  async function start() {
    const database = await open(`test ${where}`);
    await database.batch([
      ['CREATE TABLE IF NOT EXISTS word (id INTEGER PRIMARY KEY AUTOINCREMENT, text TEXT NOT NULL UNIQUE, level INTEGER)'],
      ['CREATE TABLE IF NOT EXISTS setting (name TEXT PRIMARY KEY, value TEXT)'],
    ]);
    await database.keep({ word: 'id', setting: 'name' });
    return database;
  }

  let db: SqlDatabase;
  const words = async () => (await db.run('SELECT text FROM word ORDER BY id')).rows.map(({ text }) => text);

  beforeEach(async () => {
    db = await start();
    return () => db.remove();
  });

  it('a transaction is all or nothing, and other callers wait for it', async () => {
    await db.run(INSERT, ['uno', 1]);
    const [halfway, asked] = [new Latch(), new Latch()];
    const failing = db.transaction(async (run) => {
      await run(INSERT, ['dos', 1]);
      halfway.open();
      await asked.when();
      await run(INSERT, [null, 1]);
    });
    await halfway.when();
    const meanwhile = words();
    asked.open();
    await expect(failing).rejects.toThrow(/NOT NULL/);
    expect(await meanwhile).toEqual(['uno']);

    const count = await db.transaction(async (run) => {
      await run(INSERT, ['dos', 1]);
      return (await run('SELECT count(*) AS n FROM word')).rows[0]!.n;
    });
    expect(count).toBe(2);
  });

  it('of a batch with a failing statement nothing stays', async () => {
    const many = Array.from({ length: 1200 }, (_, i): Statement => [INSERT, [`word ${i}`, i]]);
    await expect(db.batch([...many, ['INSERT INTO nowhere VALUES (1)']])).rejects.toThrow(/nowhere/);
    await expect(db.batch([...many, [INSERT, ['word 7', 1]]])).rejects.toThrow(/UNIQUE/);
    expect(await words()).toEqual([]);

    await db.batch([...many, ['UPDATE word SET level = 0 WHERE level > ?', [1000]]]);
    const { rows } = await db.run("SELECT id, level FROM word WHERE text IN ('word 1000', 'word 1001') ORDER BY id");
    expect(rows).toEqual([
      { id: 1001, level: 1000 },
      { id: 1002, level: 0 },
    ]);
  });

  it('a long batch stores each row in its turn', async () => {
    const insert = (...params: SqlValue[]): Statement => ['INSERT OR IGNORE INTO word (text, level) VALUES (?, ?)', params];
    const many = Array.from({ length: 1000 }, (_, level) => ({ text: `word ${level}`, level }));
    await db.batch([
      insert('first', 7),
      insert('first', 8),
      ...many.map(({ text, level }) => insert(text, level)),
      ['DELETE FROM word WHERE level = 999'],
      insert('word 999', 999),
    ]);
    await db.close();
    db = await start();
    expect((await db.run('SELECT text, level FROM word ORDER BY id')).rows).toEqual([{ text: 'first', level: 7 }, ...many]);
  });

  it('tells the inserted id and how many rows changed', async () => {
    const outcomes = [];
    for (const [sql, params] of [
      [INSERT, ['uno', 1]],
      [INSERT, ['dos', 1]],
      ['INSERT OR IGNORE INTO word (text) VALUES (?)', ['uno']],
      ['UPDATE word SET level = 2', []],
      ['DELETE FROM word WHERE id = ?', [1]],
      ['DELETE FROM word WHERE id = ?', [1]],
    ] satisfies Statement[]) {
      const { insertId, changes } = await db.run(sql, params);
      outcomes.push(sql.startsWith('INSERT') ? [changes, insertId] : [changes]);
    }
    expect(outcomes).toEqual([[1, 1], [1, 2], [0, 0], [2], [1], [0]]);
  });

  it.each<[SqlValue, inNumbers: SqlValue, inTexts: SqlValue]>([
    [5, 5, '5'],
    [-5, -5, '-5'],
    [1700000000000, 1700000000000, '1700000000000'],
    [2.5, 2.5, '2.5'],
    ['7', 7, '7'],
    ["¿Qué? 'sí'", "¿Qué? 'sí'", "¿Qué? 'sí'"],
    ['', '', ''],
    [null, null, null],
  ])('%j is stored as %j among numbers and as %j among texts', async (value, inNumbers, inTexts) => {
    const sql = "SELECT level, value, '?' AS sign FROM word, setting WHERE level IS ? AND value IS ?";
    await db.run(INSERT, ['uno', value]);
    await db.run("INSERT INTO setting VALUES ('one', ?)", [value]);
    expect((await db.run(sql, [value, value])).rows).toEqual([{ level: inNumbers, value: inTexts, sign: '?' }]);
  });

  it('what was changed is there when it is opened again', async () => {
    await db.batch(['uno', 'dos', 'tres'].map((text) => [INSERT, [text, 1]]));
    await db.run("INSERT INTO setting VALUES ('a', 'old'), ('b', 'old')");
    await db.transaction(async (run) => {
      await run("UPDATE setting SET value = 'new' WHERE name = 'a'");
      await run("UPDATE setting SET name = 'c' WHERE name = 'b'");
      await run("DELETE FROM word WHERE text IN ('dos', 'tres')");
    });
    const marks = 'SELECT name, id FROM touched ORDER BY mark';
    const touched = (await db.run(marks)).rows;
    expect(db.isKept).toBe(true);
    await db.close();

    db = await start();
    expect(await words()).toEqual(['uno']);
    expect((await db.run('SELECT * FROM setting ORDER BY name')).rows).toEqual([
      { name: 'a', value: 'new' },
      { name: 'c', value: 'old' },
    ]);
    expect((await db.run(marks)).rows).toEqual(touched);
    // No row takes the place of a deleted one, and its mark is the newest.
    expect(await db.run(INSERT, ['cuatro', 1])).toMatchObject({ insertId: 4 });
    expect((await db.run(marks)).rows.at(-1)).toEqual({ name: 'word', id: 4 });
  });
});

it('a phone without room tells so, and nothing of the change stays', async () => {
  const db = await onPhone('android')('full');
  await db.run('CREATE TABLE word (text TEXT)');
  const failing = db.transaction(async (run) => {
    await run('PRAGMA max_page_count = 3');
    await run("INSERT INTO word VALUES ('short')");
    await run('INSERT INTO word VALUES (?)', ['long'.repeat(10_000)]);
  });
  await expect(failing).rejects.toMatchObject({ code: 'notWritten' });
  expect((await db.run('SELECT text FROM word')).rows).toEqual([]);
  await db.remove();
});

it.each(['android', 'ios'] as const)('a reload in the middle of a transaction leaves nothing of it (%s)', async (platform) => {
  const open = () => onPhone(platform)('reloaded');
  const before = await open();
  await before.run('CREATE TABLE word (text TEXT)');
  const begun = new Promise<void>((resolve) => {
    void before.transaction(async (run) => {
      await run('INSERT INTO word VALUES (?)', ['half']);
      resolve();
      await new Promise(() => {});
    });
  });
  await begun;

  const after = await open();
  await after.run('INSERT INTO word VALUES (?)', ['whole']);
  expect((await after.run('SELECT text FROM word')).rows).toEqual([{ text: 'whole' }]);
  await after.remove();
});
