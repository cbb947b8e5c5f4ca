import { readdirSync } from 'node:fs';
import { createServer } from 'vite';

// Every .ts file beside this one exports `measure`, which answers a list of { name, value, limit, unit }.
// A new file is found by itself. `npm run bench -- queries import` runs only those.
const all = readdirSync(import.meta.dirname).flatMap((file) => /^(.+)\.ts$/.exec(file)?.[1] ?? []);
const asked = process.argv.slice(2);
const unknown = asked.filter((name) => !all.includes(name));
if (unknown.length) {
  console.error(`No such benchmark: ${unknown.join(', ')}. There are: ${all.join(', ')}.`);
  process.exit(1);
}

const vite = await createServer({
  server: { middlewareMode: true, ws: false, watch: null },
  optimizeDeps: { noDiscovery: true },
  appType: 'custom',
});
try {
  for (const benchmark of asked.length ? asked : all) {
    const { measure } = await vite.ssrLoadModule(`/bench/${benchmark}.ts`);
    for (const { name, value, limit, unit } of await measure()) {
      const isOver = !(value <= limit);
      console.log(`${name.padEnd(50)} ${value.toFixed(2).padStart(8)} ${unit} (at most ${limit})${isOver ? '  TOO MUCH' : ''}`);
      if (isOver) process.exitCode = 1;
    }
  }
} finally {
  await vite.close();
}
