import { gunzipSync } from 'node:zlib';
import { expect, it } from 'vitest';
import { app } from '../app';
import { useTestFolders } from '../base/testFolders';

const long = JSON.stringify({ cards: Array.from({ length: 200 }, (_, id) => ({ id, original: 'el niño' })) });
useTestFolders({ 'course/content/es/zorv_content_fr_es.json': long });

it('the course travels compressed, and only once', async () => {
  const ask = (headers: HeadersInit) => app.request('/data/content/es/zorv_content_fr_es.json.gz?11.20', { headers });
  const answer = await ask({ 'Accept-Encoding': 'gzip' });
  expect(answer.headers.get('Content-Type')).toBe('application/json');
  expect(gunzipSync(await answer.arrayBuffer()).toString()).toBe(long);
  expect((await ask({ 'If-None-Match': answer.headers.get('ETag')! })).status).toBe(304);
});
