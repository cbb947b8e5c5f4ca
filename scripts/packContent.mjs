// Puts a packed copy beside each content file of the web build, for which browsers ask: node scripts/packContent.mjs
// Vite's own build has none, since the phones' projects are made from it: Android takes "x.json.gz" for a second "x.json".
import { readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';

/** @param {string} site the folder of the build */
export async function packContent(site) {
  const folder = join(site, 'data/content');
  const names = (await readdir(folder, { recursive: true })).filter((name) => /zorv_content_.*\.json$/.test(name));
  for (const name of names) await writeFile(join(folder, `${name}.gz`), gzipSync(await readFile(join(folder, name))));
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await packContent('dist');
