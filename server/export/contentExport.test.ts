import { expect, it } from 'vitest';
import { app } from '../app';
import { useTestFolders } from '../base/testFolders';

useTestFolders({
  'course/content/es/zorv_content_fr_es.json': '"built"',
  'data/storage/content/android/es/zorv_content_fr_es.json': '"for Android"',
  'data/storage/content/ios/es/sw/zorv_content_fr_es.json': '"for iOS"',
  'data/kept.json': '"private"',
});

const ask = (path: string) => app.request(`/api/content/export/${path}/?callback=alert`);

it.each([
  ['web', 'built'],
  ['android', 'for Android'],
  ['ios', 'for iOS'],
])('what is published for %s comes before the built course', async (platform, content) => {
  expect(await (await ask(`fr/es/${platform}`)).text()).toBe(`callback("${content}")`);
});

it.each(['de/es/web', 'fr/es/tv', 'fr/..%2F..%2F..%2Fkept/web', 'fr/x%2F..%2Fes/web'])('there is no export %s', async (path) => {
  expect((await ask(path)).status).toBe(404);
});
