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
