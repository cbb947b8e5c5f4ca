import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

/** The app's page with the simulated phone's script before its own. @param {string} page @param {string} script */
export const withPhone = (page, script) => page.replace('<script type="module"', `<script type="module" src="${script}"></script>\n    $&`);

/**
 * In development, `/phone.html` is the app's page on a simulated phone: `?phone=ios` or `?phone=android`.
 * @returns {import('vite').Plugin}
 */
export const phonePage = () => ({
  name: 'phone-page',
  configureServer(vite) {
    vite.middlewares.use((request, response, next) => {
      if (request.url?.split('?')[0] === '/phone.html') answer(vite, response).catch(next);
      else next();
    });
  },
});

/** @param {import('vite').ViteDevServer} vite @param {import('node:http').ServerResponse} response */
async function answer(vite, response) {
  const page = await readFile(join(vite.config.root, 'index.html'), 'utf8');
  response.setHeader('Content-Type', 'text/html');
  response.end(await vite.transformIndexHtml('/phone.html', withPhone(page, '/test/phone.ts')));
}
