import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createServer } from 'vite';
import type { TestProject } from 'vitest/node';

/** One server for all test files, with a data folder of its own. */
export default async function start({ provide }: TestProject) {
  const data = await mkdtemp(join(tmpdir(), 'app-'));
  process.env.DATA_FOLDER = data;
  const vite = await createServer({ server: { port: 0, host: '127.0.0.1', hmr: false }, logLevel: 'error' });
  await vite.listen();
  provide('address', vite.resolvedUrls!.local[0]!);
  return async () => {
    await vite.close();
    await rm(data, { recursive: true });
  };
}

declare module 'vitest' {
  export interface ProvidedContext {
    address: string;
  }
}
