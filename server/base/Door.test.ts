import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { getRequestListener } from '@hono/node-server';
import { Hono } from 'hono';
import { expect, it, onTestFinished } from 'vitest';
import { answerError } from './answerError';
import { Door } from './Door';

/** A site whose work waits at a door. The first piece lasts until `open`. */
function startWork() {
  const [door, done, arrivals] = [new Door(), [] as string[], new EventTarget()];
  const opened = once(arrivals, 'open');
  const site = new Hono().onError(answerError).get('/:owner/:piece', async (c) => {
    const { owner, piece } = c.req.param();
    const passed = door.pass([c], () => opened.then(() => done.push(piece)), owner);
    arrivals.dispatchEvent(new Event(piece));
    await passed;
    return c.body(null, 204);
  });
  return { site, done, arrivals, open: () => arrivals.dispatchEvent(new Event('open')) };
}

it("lets each owner's first piece in before anyone's second, and nobody who has hung up", async () => {
  const { site, done, arrivals, open } = startWork();
  const server = createServer(getRequestListener(site.fetch));
  const hungUp = new Promise((resolve) => server.on('connection', (socket) => socket.on('close', resolve)));
  await once(server.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => void server.close());
  const [leaver, answers] = [new AbortController(), [] as Promise<unknown>[]];
  for (const path of ['ana/1', 'ana/2', 'ana/3', 'bo/gone', 'cleo/4']) {
    const arrival = once(arrivals, path.split('/')[1]!);
    const { signal } = path === 'bo/gone' ? leaver : new AbortController();
    answers.push(fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}/${path}`, { signal }).catch(() => {}));
    await arrival;
  }
  leaver.abort();
  await hungUp;
  open();
  await Promise.all(answers);
  expect(done).toEqual(['1', '4', '2', '3']);
});

it('sends away the last of whoever asks for the most, when too many wait', async () => {
  const { site, done, open } = startWork();
  const ask = async (path: string) => (await site.request(path)).status;
  const flood = Array.from({ length: 301 }, (_, piece) => ask(`/ana/${piece}`));
  const other = ask('/bo/other');
  expect(await flood.at(-1)).toBe(503);
  open();
  expect(await other).toBe(204);
  expect(done.slice(0, 2)).toEqual(['0', 'other']);
});
