import { expect, it } from 'vitest';
import { testAccount } from '../accounts/testAccount';
import { app } from '../app';
import { serverStore } from '../store/serverStore';
import { useTestStore } from '../store/testStore';
import { storeRows } from './syncedRows';

useTestStore();

it("names each of the account's courses once, and no other account's", async () => {
  const [{ uid, email, secret }, other] = [await testAccount(), await testAccount()];
  const version = { changedAt: 1, answeredAt: 0, answers: 0 };
  const row = { table: 'variable', row: { value: '1' }, version, opening: null } as const;
  const shared = { ...row, table: 'user_variable', key: 'shared' } as const;
  await serverStore.transaction(async (run) => {
    const store = (owner: number, course: string) =>
      storeRows(run, { uid: owner, course }, 1, [shared, { ...row, key: 'a' }, { ...row, key: 'b' }], new Map());
    for (const course of ['fr', 'en-firm', 'es']) await store(uid, course);
    await store(other.uid, 'de');
  });
  const headers = { Authorization: `Basic ${btoa(`${email}:${secret}`)}` };
  const answer = await app.request('/content/getUserAppsInfo', { method: 'POST', headers });
  const apps = ['en-firm', 'es', 'fr'].map((course) => ({ name: `zorv_${course}`, lng: course.split('-')[0] }));
  expect(await answer.json()).toEqual({ apps });
});
