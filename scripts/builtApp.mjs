import { spawn } from 'node:child_process';
import { once } from 'node:events';

/** Starts the build as on a server of one's own, on a free port. */
export async function startBuiltApp() {
  const server = spawn('node', ['server/dist/main.js'], { env: { ...process.env, PORT: '0' }, stdio: ['ignore', 'pipe', 'inherit'] });
  const [line] = await Promise.race([once(server.stdout, 'data'), once(server, 'exit').then(() => ['nothing'])]);
  const address = /http\S+/.exec(line)?.[0];
  if (!address) throw new Error('The built app did not start.');
  return { address, stop: () => server.kill() };
}
