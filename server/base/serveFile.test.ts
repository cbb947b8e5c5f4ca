import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { readdir, readlink, writeFile } from 'node:fs/promises';
import { type AddressInfo, connect } from 'node:net';
import { gunzipSync } from 'node:zlib';
import { serve } from '@hono/node-server';
import { expect, it, onTestFinished } from 'vitest';
import { app } from '../app';
import { folders } from '../folders';
import { useTestFolders } from './testFolders';

const large = Array.from({ length: 200_000 }, (_, index) => index).join();
useTestFolders({ 'course/large.json': large, 'course/replaced.json': large, 'course/published.json': large });

async function countOpen(name: string): Promise<number> {
  const files = (await readdir('/proc/self/fd')).map((descriptor) => readlink(`/proc/self/fd/${descriptor}`).catch(() => ''));
  return (await Promise.all(files)).filter((file) => file.endsWith(name)).length;
}

it.runIf(existsSync('/proc/self/fd'))('clients that hang up before the answer leave no file open', async () => {
  const answers: unknown[] = [];
  const fetch = async (request: Request) => {
    await once(request.signal, 'abort');
    const answer = await app.fetch(request);
    answers.push(answer);
    return answer;
  };
  const server = serve({ fetch, port: 0, hostname: '127.0.0.1', overrideGlobalObjects: false });
  onTestFinished(() => void server.close());
  await once(server, 'listening');
  for (let count = 0; count < 20; count++) {
    const client = connect((server.address() as AddressInfo).port, '127.0.0.1');
    client.write('GET /data/large.json HTTP/1.1\r\nHost: localhost\r\n\r\n');
    await once(server, 'request');
    client.destroy();
  }
  await expect.poll(() => answers.length).toBe(20);
  // By the end of a whole answer, the earlier ones have opened whatever they open.
  await (await app.request('/data/large.json')).text();
  await expect.poll(() => countOpen('large.json')).toBe(0);
});

it('a large file arrives whole, and so does a large part of it', async () => {
  const read = async (headers = {}) => (await app.request('/data/large.json', { headers })).text();
  expect((await read()) === large).toBe(true);
  expect((await read({ Range: 'bytes=7-700000' })) === large.slice(7, 700_001)).toBe(true);
});

it('an answer breaks off when its file is replaced, rather than mix two versions', async () => {
  const answer = await app.request('/data/replaced.json');
  await writeFile(`${folders.course}/replaced.json`, `0${large}`);
  await expect(answer.text()).rejects.toThrow('changed');
});

it('a file that is published anew is packed anew, and a part of it is not packed', async () => {
  const ask = (headers = {}) => app.request('/data/published.json', { headers: { 'Accept-Encoding': 'gzip', ...headers } });
  const read = async () => gunzipSync(await (await ask()).arrayBuffer()).toString();
  expect((await read()) === large).toBe(true);
  await writeFile(`${folders.course}/published.json`, `0${large}`);
  expect((await read()) === `0${large}`).toBe(true);
  expect(await (await ask({ Range: 'bytes=0-3' })).text()).toBe('00,1');
});
