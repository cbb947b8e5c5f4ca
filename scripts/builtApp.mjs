import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { resolve } from 'node:path';

/**
 * Starts the build as on a server of one's own, on a free port. It serves the `dist` of that folder.
 * @param {string} [cwd]
 * @param {{ main?: string, env?: Record<string, string> }} [options] the server's built file, and its settings
 */
export async function startBuiltApp(cwd = '.', { main = 'server/dist/main.js', env } = {}) {
  const server = spawn('node', [resolve(main)], {
    cwd,
    env: { ...process.env, PORT: '0', ...env },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const exit = once(server, 'exit');
  const [line] = await Promise.race([once(server.stdout, 'data'), exit.then(() => ['nothing'])]);
  const address = /http\S+/.exec(line)?.[0];
  if (!address) throw new Error('The built app did not start.');
  /** At once, whatever a browser still holds open. */
  const stop = async () => {
    server.kill('SIGKILL');
    await exit;
  };
  return { address, stop, greeting: `${line}`, process: server };
}
