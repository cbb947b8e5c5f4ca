import { expect, it, vi } from 'vitest';
import { testAccount } from '../../../server/accounts/testAccount';
import { app } from '../../../server/app';
import { useTestStore } from '../../../server/store/testStore';
import { shell } from '../../platform/shell';
import { sendRest } from './sendRest';
import { TestDevice } from './testDevice';

useTestStore();

it("what the companion site's frame has not sent leaves with the page, in one request that outlives it", async () => {
  vi.spyOn(shell, 'isCompanionFrame').mockReturnValue(true);
  const requests: RequestInit[] = [];
  vi.stubGlobal('fetch', (url: string, init: RequestInit) => {
    requests.push(init);
    return app.request(url, init);
  });
  const account = await testAccount();
  const frame = await TestDevice.open(account);
  await frame.sync();
  await sendRest();
  requests.length = 0;

  await frame.select("INSERT INTO variable (name, value) VALUES ('Level', '3')");
  await sendRest({ keepalive: true });
  expect(requests).toEqual([expect.objectContaining({ keepalive: true })]);
  const next = await TestDevice.open(account);
  await next.sync();
  expect(await next.select("SELECT value FROM variable WHERE name = 'Level'")).toEqual([{ value: '3' }]);
});
