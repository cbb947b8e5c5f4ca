import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { resolve } from 'node:path';

/** Starts the build as on a server of one's own, on a free port. It serves the `dist` of that folder. */
export async function startBuiltApp(cwd = '.') {
  const server = spawn('node', [resolve('server/dist/main.js')], {
    cwd,
    env: { ...process.env, PORT: '0' },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const [line] = await Promise.race([once(server.stdout, 'data'), once(server, 'exit').then(() => ['nothing'])]);
  const address = /http\S+/.exec(line)?.[0];
  if (!address) throw new Error('The built app did not start.');
  return { address, stop: () => server.kill() };
}
