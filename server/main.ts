import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { app } from './app';
import { setOwnAddress } from './base/publicUrl';
import { serveFile } from './base/serveFile';
import { folders } from './folders';
import { logCommand } from './log/logCommand';
import { whereMailGoes } from './mail/handOver';
import { serverStore } from './store/serverStore';

/** The web build and its servers on one port. */
const site = new Hono().route('/', app).get('/:path{.*}', async (c) => {
  const path = c.req.param('path') || 'index.html';
  const answer = await serveFile(c, folders.web, path);
  // The name of a built file changes with its content.
  answer?.headers.set('Cache-Control', path.startsWith('assets/') ? 'max-age=31536000, immutable' : 'no-cache');
  return answer ?? c.notFound();
});

function startServing(): void {
  serve({ fetch: site.fetch, port: Number(process.env.PORT ?? 8080), hostname: process.env.HOST }, ({ port }) => {
    const address = `http://localhost:${port}/`;
    setOwnAddress(address);
    console.log(`The app runs at ${address}\n${whereMailGoes()}`);
  });
}

async function runLogCommand(words: string[]): Promise<void> {
  try {
    console.log(await logCommand(words));
  } catch (error) {
    console.error((error as Error).message);
    process.exitCode = 1;
  }
  await serverStore.close();
}

const [command, ...words] = process.argv.slice(2);
if (command === 'log') void runLogCommand(words);
else startServing();
