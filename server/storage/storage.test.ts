import { describe, expect, it } from 'vitest';
import { app } from '../app';
import { useTestFolders } from '../base/testFolders';

const long = JSON.stringify({ cards: Array.from({ length: 200 }, (_, id) => ({ id, original: 'el niño' })) });
useTestFolders({
  'secret.txt': 'not to be seen',
  'course/localized/localized-es.json': '{"BUILD_NUMBER":"1749028979","SOUND_VERSION":"11.20"}',
  'course/content/es/zorv_content_fr_es.json': long,
  'course/assets/sounds/es/sound/es_1.mp3': '0123456789',
  'data/storage/es/11.20/sounds/11.20-es.zip': 'PK',
  'data/storage/content/ios/es/timestamp.txt': '1800000000000;11.30',
  'data/accounts.json': 'not to be seen',
});

describe('the bucket', () => {
  it.each([
    // The built course stands for what is published …
    ['content/web/es/timestamp.txt', 200, '1749028979000'],
    ['content/android/es/swto/sound_version.txt', 200, '11.20'],
    ['content/ios/es/sw/zorv_content_fr_es.json', 200, long],
    ['builds/es/data/assets/sounds/es/sound/es_1.mp3', 200, '0123456789'],
    ['builds/es/permissions.html', 200],
    ['builds/es/NotificationsServiceWorker.js', 200],
    // … until something newer is.
    ['content/ios/es/timestamp.txt', 200, '1800000000000;11.30'],
    ['content/web/fr/timestamp.txt', 404],
    ['builds/fr/permissions.html', 404],
    ['content/web/es/constructor', 404],
    ['..%2f..%2fsecret.txt', 404],
    ['..%2faccounts.json', 404],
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
