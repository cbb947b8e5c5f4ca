import { execFile } from 'node:child_process';
import { cp, mkdtemp, readFile, rm, symlink, writeFile } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { promisify } from 'node:util';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { packContent } from '../scripts/packContent.mjs';
import { withPhone } from '../scripts/phonePage.mjs';
import { playGamesIds } from './playGamesIds';

export type Server = Awaited<ReturnType<typeof startBuiltApp>> & { dataFolder: string };

/**
 * In a process of its own: the test runner's NODE_ENV would make it a development build.
 * Vite allows a project one build at a time, but these have a folder each.
 */
const build = (settings: Record<string, string>, outDir: string, ...options: string[]) =>
  promisify(execFile)(
    'node',
    ['node_modules/vite/bin/vite.js', 'build', '--bypass-lock', '--emptyOutDir', '--outDir', outDir, ...options],
    {
      env: { ...process.env, ...settings, NODE_ENV: 'production', VITE_PLAY_GAMES_IDS: playGamesIds },
    },
  );

/** Lays the folder out as `npm run build` does the project's, and adds what only tests may have. */
export async function buildSite(site: string, settings: Record<string, string> = {}): Promise<void> {
  const [web, tools] = [join(site, 'dist'), join(site, 'tools')];
  await Promise.all([
    build(settings, web),
    build(settings, join(site, 'server/dist'), '--ssr', 'server/main.ts'),
    build(settings, tools, '--config', 'test/tools.config.ts'),
    ...['package.json', 'node_modules'].map((name) => link(name, site)),
  ]);
  await packContent(web);
  await cp(tools, web, { recursive: true });
  // The phone runs the very files that a browser gets.
  await writeFile(join(web, 'phone.html'), withPhone(await readFile(join(web, 'index.html'), 'utf8'), '/test/phone.js'));
}

async function link(name: string, site: string): Promise<void> {
  await rm(join(site, name), { force: true });
  await symlink(resolve(name), join(site, name));
}

/** Starts the site's server, with an empty data folder unless the settings name one. */
export async function serveSite(site: string, settings: Record<string, string> = {}): Promise<Server> {
  const dataFolder = settings.DATA_FOLDER ?? (await mkdtemp(join(site, 'data-')));
  const env = { HOST: '127.0.0.1', ...settings, DATA_FOLDER: dataFolder };
  return { ...(await startBuiltApp(site, { main: join(site, 'server/dist/main.js'), env })), dataFolder };
}
