import { readdirSync } from 'node:fs';
import { createServer } from 'vite';

// Every .ts file beside this one exports `measure`, which answers a list of { name, value, limit, unit }.
const vite = await createServer({
  server: { middlewareMode: true, ws: false, watch: null },
  optimizeDeps: { noDiscovery: true },
  appType: 'custom',
});
try {
  for (const file of readdirSync(import.meta.dirname).filter((name) => name.endsWith('.ts'))) {
    const { measure } = await vite.ssrLoadModule(`/bench/${file}`);
    for (const { name, value, limit, unit } of await measure()) {
      const isOver = !(value <= limit);
      console.log(`${name.padEnd(50)} ${value.toFixed(2).padStart(8)} ${unit} (at most ${limit})${isOver ? '  TOO MUCH' : ''}`);
      if (isOver) process.exitCode = 1;
    }
  }
} finally {
  await vite.close();
}
