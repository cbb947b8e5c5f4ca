import { readFile } from 'node:fs/promises';
import { loadEnv, runnerImport } from 'vite';

/** Its plugin names these itself. The page may reach them only while there is an app id. */
const FACEBOOK = { script: 'https://connect.facebook.net', site: 'https://*.facebook.com' };

/**
 * What the page may load and run: no inline scripts and no evaluation but the compiled database engine, requests and frames
 * only to the hosts in the settings. Pictures come from anywhere, since learners link their own.
 * @returns {import('vite').Plugin}
 */
export function contentPolicy() {
  let policy = '';
  return {
    name: 'content-policy',
    async configResolved({ command, mode, root }) {
      const { hosts, tag, collector, facebook } = await readSources(mode, root);
      const rules = {
        'default-src': `'self'`,
        'script-src': `'self' 'wasm-unsafe-eval' ${tag} ${facebook.script}`,
        // A small sheet stands in its link. In development Vite writes sheets into the page.
        'style-src': command === 'serve' ? `'self' 'unsafe-inline'` : `'self' data:`,
        'style-src-attr': `'unsafe-inline'`,
        'connect-src': `'self' ${hosts} ${collector} ${facebook.site}`,
        'frame-src': `'self' ${await readAppSchemes(root)} ${hosts} ${facebook.site}`,
        'img-src': `'self' https: data: blob: ${hosts}`,
        'media-src': `'self' data: blob: ${hosts}`,
        'font-src': `'self' data:`,
        'object-src': `'none'`,
        'base-uri': `'none'`,
      };
      policy = Object.entries(rules)
        .map((rule) => rule.join(' ').replace(/ +/g, ' ').trim())
        .join('; ');
    },
    transformIndexHtml: {
      order: 'post',
      // Test runners have pages of their own.
      handler: (html, { path }) =>
        /^\/(index|phone)\.html$/.test(path)
          ? html.replace(/<meta charset[^>]*>/, `$&\n    <meta http-equiv="Content-Security-Policy" content="${policy}" />`)
          : html,
    },
  };
}

/** A browser that cannot run the app opens the phone's from a frame. @param {string} root */
async function readAppSchemes(root) {
  const { record } = JSON.parse(await readFile(`${root}/course/course.json`, 'utf8'));
  return (record.CONTAINER_APPS_STORE_IDS ?? []).map((/** @type {object} */ app) => `${Object.keys(app)[0]}:`).join(' ');
}

/** The settings themselves tell, read with the values that this build is given. @param {string} mode @param {string} root */
async function readSources(mode, root) {
  Object.assign(process.env, loadEnv(mode, root));
  const { origin, settings } = (await runnerImport('./app/platform/settings.ts')).module;
  const hosts = Object.entries(settings).filter(([name]) => name.endsWith('Host'));
  const origins = new Set(hosts.map(([, address]) => new URL(address, origin).origin));
  origins.delete(origin);
  const analytics = settings.analyticsId
    ? { tag: settings.analyticsScript, collector: settings.analyticsCollector }
    : { tag: '', collector: '' };
  const facebook = settings.facebookAppId ? FACEBOOK : { script: '', site: '' };
  return { hosts: [...origins].join(' '), ...analytics, facebook };
}
