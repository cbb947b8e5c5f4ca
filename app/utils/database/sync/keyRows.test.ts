import { expect, it, vi } from 'vitest';
import { testAccount } from '../../../../server/accounts/testAccount';
import { app } from '../../../../server/app';
import { useTestStore } from '../../../../server/store/testStore';
import { TestDevice } from '../../sync/testDevice';
import { DBDAO } from '../DBDAO';
import { USER_TABLES } from '../schema';
import { putRows } from './inBulk';
import { keyRows } from './keyRows';
import { SYNC_TABLES } from './syncTables';

useTestStore();

/** As a phone's backup does, which another phone then starts with. */
async function copy(from: TestDevice, to: TestDevice): Promise<void> {
  for (const table of Object.keys({ ...USER_TABLES, ...SYNC_TABLES })) {
    const rows = await from.select(`SELECT * FROM ${table}`);
    await to.select(`DELETE FROM ${table}`);
    if (rows.length) await putRows(to.database.run, table, Object.keys(rows[0]!), rows);
  }
}

it('a phone and its copy bring what they share to an account once', async () => {
  vi.stubGlobal('fetch', (url: string, init: RequestInit) => app.request(url, init));
  const account = await testAccount();
  const [phone, other] = [await TestDevice.open(account), await TestDevice.open(account)];
  phone.use();
  const category = await DBDAO.insertUserCategory({ name: 'mine', parentCategoryId: '100' });
  await phone.select("INSERT INTO user_card (es, category) VALUES ('sol', ?)", category);
  await phone.select("UPDATE stat SET value = '30' WHERE name = 'nbCardReviewed'");
  const marks = () => phone.select("SELECT * FROM touched WHERE name <> 'sync_note'");
  const before = await marks();
  await keyRows();
  expect(await marks()).toEqual(before);

  await copy(phone, other);
  for (const device of [phone, other, phone]) expect(await device.sync()).toMatchObject({ syncOK: true });
  const sql = `SELECT (SELECT count(*) FROM user_category) AS categories, (SELECT count(*) FROM user_card WHERE es = 'sol') AS cards,
    (SELECT sum(value) FROM stat WHERE name = 'nbCardReviewed') AS reviews`;
  const shared = [{ categories: 1, cards: 1, reviews: 30 }];
  expect([await phone.select(sql), await other.select(sql)]).toEqual([shared, shared]);
});
