import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

/**
 * In development, `/phone.html` is the app's page on a simulated phone: `?phone=ios` or `?phone=android`.
 * @returns {import('vite').Plugin}
 */
export const phonePage = () => ({
  name: 'phone-page',
  configureServer(vite) {
    vite.middlewares.use((request, response, next) => {
      const [path] = request.url.split('?');
      if (path === '/phone.html') answer(vite, response).catch(next);
      else next();
    });
  },
});

async function answer(vite, response) {
  const page = await readFile(join(vite.config.root, 'index.html'), 'utf8');
  const withPhone = page.replace('<script type="module"', '<script type="module" src="/test/phone.ts"></script>\n    $&');
  response.setHeader('Content-Type', 'text/html');
  response.end(await vite.transformIndexHtml('/phone.html', withPhone));
}
