import { chmod, readdir, stat } from 'node:fs/promises';
import { setImmediate } from 'node:timers/promises';
import { expect, it } from 'vitest';
import { useTestFolders } from '../base/testFolders';
import { folders } from '../folders';
import { fileEngine } from './fileEngine';

useTestFolders();

it('confirms none of the transactions that come together when their commit is lost, and goes on', async () => {
  const { transaction, close } = fileEngine(folders.data);
  const ask = (sql: string) => transaction((run) => run(sql));
  await ask('CREATE TABLE numbers (number BIGINT PRIMARY KEY)');
  // This conflict ends the file's transaction, as a full disk does.
  const outcomes = await Promise.allSettled([ask('INSERT INTO numbers VALUES (1)'), ask('INSERT OR ROLLBACK INTO numbers VALUES (1)')]);
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  expect(await ask('SELECT * FROM numbers')).toEqual([]);
  await close();
});

it('lets the process do other things between long transactions that come together', async () => {
  const { transaction, close } = fileEngine(folders.data);
  const numbers = 'WITH RECURSIVE numbers (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 300000)';
  const seen = new Set<number>();
  let begun = 0;
  const work = Array.from({ length: 10 }, () =>
    transaction(async (run) => {
      begun++;
      return run(`${numbers} SELECT sum(n) FROM numbers`);
    }),
  );
  const done = Promise.all(work);
  while (begun < 10) {
    await setImmediate();
    seen.add(begun);
  }
  await done;
  expect([...seen]).toEqual(expect.arrayContaining([1, 5, 9]));
  await close();
});

it('lets no other user of the machine read its files, those of an earlier version either', async () => {
  const { transaction, close } = fileEngine(folders.data);
  const modes = async () => {
    await transaction((run) => run('CREATE TABLE IF NOT EXISTS notes (time BIGINT)'));
    const files = (await readdir(folders.data)).filter((name) => name.startsWith('store.db'));
    return Promise.all(files.map(async (name) => [name, ((await stat(`${folders.data}/${name}`)).mode & 0o777).toString(8)]));
  };
  const expected = ['store.db', 'store.db-shm', 'store.db-wal'].map((name) => [name, '600']);
  expect(await modes()).toEqual(expected);
  for (const [name] of expected) await chmod(`${folders.data}/${name}`, 0o644);
  const later = fileEngine(folders.data);
  expect(await modes()).toEqual(expected);
  await later.close();
  await close();
});
