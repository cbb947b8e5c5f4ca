import { resolve } from 'node:path';
import { getRequestListener } from '@hono/node-server';
import { normalizePath } from 'vite';

/** Vite's own list, which is lost as soon as a configuration has one. */
const SECRET_FILES = ['.env', '.env.*', '*.{crt,pem,key,p12,pfx,cer,der}', '.npmrc', '.yarnrc.yml', '**/.git/**'];

/**
 * In development the app's servers answer on its own address: server/app.ts, loaded again after each change.
 * @returns {import('vite').Plugin}
 */
export const devServers = () => ({
  name: 'servers',
  config() {
    // Vite serves whatever lies in the project. The default folder may hold accounts even while another one is in use.
    const kept = ['server-data', process.env.DATA_FOLDER].flatMap((folder) => (folder ? everythingIn(folder) : []));
    return { appType: 'mpa', server: { fs: { deny: [...SECRET_FILES, ...kept] } } };
  },
  configureServer(vite) {
    const { printUrls } = vite;
    vite.printUrls = async () => {
      printUrls();
      await loadServer(vite).catch((error) => {
        vite.config.logger.error(error.message);
        process.exit(1);
      });
      const { describeServer } = await vite.ssrLoadModule('/server/host/describeServer.ts');
      for (const line of describeServer()) vite.config.logger.info(`  ${line}`);
    };
    vite.middlewares.use((request, response, next) => void answer(vite, request, response, next).catch(next));
  },
});

/** @param {string} folder */
const everythingIn = (folder) => `${normalizePath(resolve(folder)).replace(/[()[\]{}*?!+@|]/g, '\\$&')}/**`;

/** @param {import('vite').ViteDevServer} vite */
async function loadServer(vite) {
  (await vite.ssrLoadModule('/server/host/checkSettings.ts')).checkSettings();
  (await vite.ssrLoadModule('/server/base/publicUrl.ts')).setOwnAddress(vite.resolvedUrls?.local[0] ?? vite.resolvedUrls?.network[0]);
  return (await vite.ssrLoadModule('/server/app.ts')).app;
}

/**
 * @param {import('vite').ViteDevServer} vite
 * @param {import('node:http').IncomingMessage} request
 * @param {import('node:http').ServerResponse} response
 * @param {() => void} next
 */
async function answer(vite, request, response, next) {
  const app = await loadServer(vite);
  if (isForServer(app, request.url ?? '')) return getRequestListener(app.fetch, { overrideGlobalObjects: false })(request, response);
  const { SAFE_HEADERS } = await vite.ssrLoadModule('/server/base/safeHeaders.ts');
  response.setHeaders(new Headers(SAFE_HEADERS));
  next();
}

/**
 * The server has every address that begins like one of its routes. A module's own import of a data file is Vite's to answer.
 * @param {import('hono').Hono} app
 * @param {string} url
 */
function isForServer({ routes }, url) {
  const firstName = (/** @type {string} */ path) => path.split(/[/?]/)[1];
  return routes.some(({ path }) => firstName(path) === firstName(url)) && !/[?&]import\b/.test(url);
}
