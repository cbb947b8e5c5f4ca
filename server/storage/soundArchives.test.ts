import { unzipSync } from 'fflate';
import { expect, it } from 'vitest';
import { app } from '../app';
import { useTestFolders } from '../base/testFolders';

const record = (LANGUAGE_ORIGINAL: string) => JSON.stringify({ LANGUAGE_ORIGINAL, SOUND_VERSION: '11.20' });
const content = JSON.stringify({
  categories: [
    { id: '10', type: 'C' },
    { id: '20', type: 'PACK', father_cat_id: '10' },
    { id: '21', type: 'C', father_cat_id: '20' },
    { id: '30', type: 'PROMO_PACK' },
  ],
  cards: [
    { id: '1', category: '10', flags: 'LITE' },
    { id: '2', category: '10' },
    { id: '3', category: '20' },
    { id: '4', category: '21' },
    { id: '5', category: '10', typeCard: 'NOSOUND' },
  ],
});

useTestFolders({
  'course/localized/localized-es.json': record('es'),
  'course/content/es/zorv_content_en_es.json': content,
  ...Object.fromEntries([1, 2, 3, 4].map((id) => [`course/assets/sounds/es/sound/es_${id}.mp3`, `sound ${id}`])),
  'course/localized/localized-fr-lite.json': record('fr'),
  'course/content/fr-lite/zorv_content_en_fr-lite.json': content,
  'course/assets/sounds/fr/sound/fr_2.mp3': 'son',
  'data/storage/sounds/fr/11.20/sounds/.version.txt': '11.3',
});

const ask = (path: string, method = 'GET') => app.request(`/api/storage/sounds/${path}`, { method });

it.each([
  ['es/11.20/sounds/11.20-es.zip', 'es_1 es_2'],
  ['es/11.20/sounds/11.20-es-20.zip', 'es_3 es_4'],
  ['es/11.20/sounds/11.17-11.20-es-inapppurchase.zip', 'es_1 es_2 es_3 es_4'],
  ['es/11.20-lite/sounds/11.20-lite-es.zip', 'es_1'],
  ['fr/11.20/sounds/11.20-fr.zip', 'fr_2'],
])('%s holds %s', async (path, names) => {
  const { headers } = await ask(path, 'HEAD');
  const bytes = new Uint8Array(await (await ask(path)).arrayBuffer());
  expect([headers.get('Content-Type'), headers.get('Content-Length')]).toEqual(['application/zip', `${bytes.length}`]);
  expect(Object.keys(unzipSync(bytes))).toEqual(names.split(' ').map((name) => `${name}.mp3`));
});

it.each([
  ['es/11.20', '11.20'],
  ['es/11.20-lite', '11.20'],
  ['fr/11.20', '11.3'],
])('the version file of %s says %s', async (folder, text) => expect(await (await ask(`${folder}/sounds/.version.txt`)).text()).toBe(text));

it.each([
  'es/11.2/sounds/11.2-es.zip',
  'de/11.20/sounds/11.20-de.zip',
  'es/11.20/sounds/11.20-es-30.zip',
  'es/11.20/sounds/11.20-lite-es.zip',
  'es/11.20/sounds/11.2-11.20-es-inapppurchase.zip',
  'es/11.20/sounds/11.3-11.20-es-inapppurchase.zip',
  'es/11.20-lite/sounds/11.17-11.20-es-inapppurchase.zip',
])('there is no %s', async (path) => expect((await ask(path)).status).toBe(404));
