import { expect, it } from 'vitest';
import { declareTables } from './declareTables';
import { serverStore } from './serverStore';
import { useTestStore } from './testStore';

useTestStore();

it('a store keeps what was committed, and gets the columns of a later version', async () => {
  const first = 'CREATE TABLE notes (time BIGINT)';
  declareTables('notes', [first]);
  await serverStore.transaction((run) => run('INSERT INTO notes VALUES (?)', [1_900_000_000_000]));
  const failing = serverStore.transaction(async (run) => {
    await run('INSERT INTO notes VALUES (2)');
    await run('SELECT * FROM nowhere');
  });
  await expect(failing).rejects.toThrow('nowhere');
  await serverStore.close();

  declareTables('notes', [first, "ALTER TABLE notes ADD COLUMN remark TEXT DEFAULT 'why?'"]);
  const rows = await serverStore.transaction((run) => run('SELECT sum(time) AS time, count(*) AS nb, min(remark) AS remark FROM notes'));
  expect(rows).toEqual([{ time: 1_900_000_000_000, nb: 1, remark: 'why?' }]);
});

it('of transactions that come together, one that fails takes back its own rows and no others', async () => {
  await serverStore.transaction((run) => run('CREATE TABLE numbers (number BIGINT PRIMARY KEY)'));
  const add = (...numbers: number[]) =>
    serverStore.transaction(async (run) => {
      for (const number of numbers) await run('INSERT INTO numbers VALUES (?)', [number]);
    });
  const outcomes = await Promise.allSettled([add(1), add(2, 2), add(3)]);
  expect(outcomes.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled']);
  await serverStore.close();
  expect(await serverStore.transaction((run) => run('SELECT * FROM numbers ORDER BY 1'))).toEqual([{ number: 1 }, { number: 3 }]);
});
