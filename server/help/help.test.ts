import { createHook } from 'node:async_hooks';
import { readdir } from 'node:fs/promises';
import { afterEach, expect, it, vi } from 'vitest';
import { app } from '../app';
import { useTestFolders } from '../base/testFolders';
import { folders } from '../folders';
import { MAX_REQUESTS_A_DAY } from './helpRequests';

useTestFolders();
afterEach(() => vi.useRealTimers());

const good = { email: 'ana@school.example', message: 'Hola' };
const send = async (body: string) => (await app.request('/api/messages/contact', { method: 'POST', body })).status;

async function countFileOperations(work: () => Promise<unknown>): Promise<number> {
  let count = 0;
  const hook = createHook({ init: (_, type) => void (type === 'FSREQPROMISE' && count++) }).enable();
  await work();
  hook.disable();
  return count;
}

it.each([
  ['no JSON', '<', 400],
  ['no address', JSON.stringify({ ...good, email: 'ana' }), 400],
  ['no message', JSON.stringify({ ...good, message: ' ' }), 400],
  ['too much', JSON.stringify({ ...good, record: { more: 'x'.repeat(40_000) } }), 413],
])('a request with %s is refused', async (_, body, status) => {
  expect(await send(body)).toBe(status);
});

it('takes so many requests a day, also when they come at once, and none takes the place of another', async () => {
  vi.setSystemTime('2030-05-01T12:00Z');
  const answers = await Promise.all(Array.from({ length: MAX_REQUESTS_A_DAY + 2 }, () => send(JSON.stringify(good))));
  expect(answers.filter((status) => status !== 201)).toEqual([429, 429]);
  expect(await readdir(`${folders.data}/help-requests/2030-05-01`)).toHaveLength(MAX_REQUESTS_A_DAY);
  expect(await countFileOperations(() => send(JSON.stringify(good)))).toBeLessThan(5);
  vi.setSystemTime('2030-05-02T12:00Z');
  expect(await send(JSON.stringify(good))).toBe(201);
});
