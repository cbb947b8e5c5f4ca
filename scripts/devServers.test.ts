import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { createServer, type ViteDevServer } from 'vite';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';

const SECRET = 'ana@school.example';
const FILES = ['accounts.json', 'mails/1.html', 'mails/1.txt', 'store'];
// In the project, under a name that means something else as a pattern.
const folder = await mkdtemp('server-data-(test)-');
let vite: ViteDevServer;
const ask = (path: string, init?: RequestInit) => fetch(vite.resolvedUrls!.local[0] + path, init);

beforeAll(async () => {
  for (const name of ['mails', 'storage']) await mkdir(`${folder}/${name}`);
  for (const name of FILES) await writeFile(`${folder}/${name}`, JSON.stringify(SECRET));
  await writeFile(`${folder}/storage/news.txt`, 'published');
  vi.stubEnv('DATA_FOLDER', folder);
  vite = await createServer({
    server: { port: 0, host: '127.0.0.1', ws: false, watch: null, preTransformRequests: false },
    cacheDir: `${folder}/cache`,
    optimizeDeps: { noDiscovery: true },
    logLevel: 'silent',
  });
  await vite.listen();
});

afterAll(async () => {
  await vite.close();
  await rm(folder, { recursive: true });
});

it('no address of the development server gives away the data folder, but for its bucket', async () => {
  const ways = [folder, `@fs${resolve(folder)}`, `@id/${resolve(folder)}`, `app/..%2f${folder}`, `data/..%2f${folder}`];
  const queries = ['', '?raw', '?import', '?import&raw', '?import&inline', '?import&raw??'];
  const leaks = [];
  for (const path of ways.flatMap((way) => FILES.flatMap((file) => queries.map((query) => `${way}/${file}${query}`)))) {
    const text = await (await ask(path)).text();
    if (text.includes(SECRET) || text.includes(btoa(JSON.stringify(SECRET)))) leaks.push(path);
  }
  expect(leaks).toEqual([]);
  expect(await (await ask('api/storage/news.txt')).text()).toBe('published');
});

it('a new topic of the server is reached in development, whatever its path', async () => {
  const { app } = await vite.ssrLoadModule('/server/app.ts');
  app.routes.push({ method: 'GET', path: '/novel/:id' });
  // Only the server's own "not found" has a text.
  expect(await (await ask('novel/1')).text()).toBe('404 Not Found');
  expect(await (await ask('unknown/1')).text()).toBe('');
});

it.each(['', 'api/storage/news.txt', 'api/nothing'])('"/%s" may be neither sniffed nor framed by a stranger', async (path) => {
  const { headers } = await ask(path);
  expect([headers.get('X-Content-Type-Options'), headers.get('Content-Security-Policy')]).toEqual(['nosniff', "frame-ancestors 'self'"]);
});
