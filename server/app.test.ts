import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { gunzipSync } from 'node:zlib';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { app } from './app';
import { folders } from './folders';

const long = JSON.stringify({ cards: Array.from({ length: 200 }, (_, id) => ({ id, original: 'el niño' })) });
const files = {
  'secret.txt': 'not to be seen',
  'course/localized/localized-es.json': '{"BUILD_NUMBER":"1749028979","SOUND_VERSION":"11.20"}',
  'course/content/es/zorv_content_fr_es.json': long,
  'course/assets/sounds/es/sound/es_1.mp3': '0123456789',
  'files/storage/es/11.20/sounds/11.20-es.zip': 'PK',
  'files/storage/content/ios/es/timestamp.txt': '1800000000000;11.30',
  'files/config.json': '{"en-firm":{"CONF_EMAIL_DOMAINS_":{"emailDomains":["firm.example"]}}}',
};
let folder: string;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'server-'));
  for (const [name, text] of Object.entries(files)) {
    await mkdir(dirname(join(folder, name)), { recursive: true });
    await writeFile(join(folder, name), text);
  }
  Object.assign(folders, { data: join(folder, 'files'), course: join(folder, 'course') });
});
afterAll(() => rm(folder, { recursive: true }));

describe('the bucket', () => {
  it.each([
    // The built course stands for what is published …
    ['content/web/es/timestamp.txt', 200, '1749028979000'],
    ['content/android/es/swto/sound_version.txt', 200, '11.20'],
    ['content/ios/es/sw/zorv_content_fr_es.json', 200, long],
    ['builds/es/data/assets/sounds/es/sound/es_1.mp3', 200, '0123456789'],
    // … until something newer is.
    ['content/ios/es/timestamp.txt', 200, '1800000000000;11.30'],
    ['content/web/fr/timestamp.txt', 404],
    ['content/web/es/constructor', 404],
    ['..%2f..%2fsecret.txt', 404],
    ['x/data/assets/..%2f..%2fsecret.txt', 404],
    ['es/11.20/sounds', 404],
  ])('%s: %i', async (path, status, text?: string) => {
    const answer = await app.request(`/api/storage/${path}`);
    expect(answer.status).toBe(status);
    if (text) expect(await answer.text()).toBe(text);
  });

  it('tells what an archive is before it is fetched', async () => {
    const answer = await app.request('/api/storage/es/11.20/sounds/11.20-es.zip', { method: 'HEAD' });
    expect([answer.status, answer.headers.get('Content-Type'), answer.headers.get('Content-Length')]).toEqual([
      200,
      'application/zip',
      '2',
    ]);
    expect(await answer.text()).toBe('');
  });

  it.each([
    ['bytes=0-1', 206, '01', 'bytes 0-1/10'],
    ['bytes=7-', 206, '789', 'bytes 7-9/10'],
    ['bytes=8-99', 206, '89', 'bytes 8-9/10'],
    ['bytes=-3', 206, '789', 'bytes 7-9/10'],
    ['bytes=10-', 416, '', 'bytes */10'],
    ['bytes=0-1,4-5', 200, '0123456789', null],
  ])('a player asks for %s', async (Range, status, text, range) => {
    const answer = await app.request('/api/storage/builds/es/data/assets/sounds/es/sound/es_1.mp3', { headers: { Range } });
    expect([answer.status, await answer.text(), answer.headers.get('Content-Range')]).toEqual([status, text, range]);
  });
});

it('the course travels compressed, and only once', async () => {
  const ask = (headers: HeadersInit) => app.request('/data/content/es/zorv_content_fr_es.json.gz?11.20', { headers });
  const answer = await ask({ 'Accept-Encoding': 'gzip' });
  expect(answer.headers.get('Content-Type')).toBe('application/json');
  expect(gunzipSync(await answer.arrayBuffer()).toString()).toBe(long);
  expect((await ask({ 'If-None-Match': answer.headers.get('ETag')! })).status).toBe(304);
});

it.each([
  [{ languageOriginal: 'en', typeVersion: 'firm', isLite: 'false', configKey: 'CONF_EMAIL_DOMAINS_' }, { emailDomains: ['firm.example'] }],
  [{ languageOriginal: 'en', typeVersion: '', isLite: 'false', configKey: 'CONF_EMAIL_DOMAINS_' }, {}],
  [{ languageOriginal: 'en', typeVersion: 'firm', isLite: 'false', configKey: 'constructor' }, {}],
])('the configuration of %o', async (fields, values) => {
  const answer = await app.request('/api/get-config', { method: 'POST', body: new URLSearchParams(fields) });
  expect(await answer.json()).toEqual(values);
});

it('reads no form of any length into its memory', async () => {
  const answer = await app.request('/api/get-config', { method: 'POST', body: new URLSearchParams({ configKey: 'x'.repeat(5000) }) });
  expect(answer.status).toBe(413);
});
