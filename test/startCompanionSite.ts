import type { AddressInfo } from 'node:net';
import { type ServerType, serve } from '@hono/node-server';
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { auth } from 'hono/utils/basic-auth';

const SIGN_ON = '/wp-json/zorvweb-wp-login/v1';

/** Says that it is ready, and tells its server what the app says to it. */
const page = (title: string) => `<!doctype html><meta charset="utf-8"><h1>${title}</h1><script>
  addEventListener('message', ({ data }) => navigator.sendBeacon('/heard', data));
  parent.postMessage({ eventType: 'domReady' }, '*');
</script>`;

/** A stand-in for the companion site with its chat, the video player and the analytics tag, on a port of its own. */
export async function startCompanionSite() {
  const state = {
    /** The app's server, which knows the accounts. */
    accounts: '',
    /** What the site's pages were told. */
    heard: [] as string[],
    /** The analytics tag's reports. */
    reports: [] as string[],
  };
  const granted = new Map<string | undefined, string>();

  const site = new Hono()
    .use(cors())
    .get(`${SIGN_ON}/authorize/`, async (c) => {
      const { username = '', password = '' } = auth(c.req.raw) ?? {};
      const body = new URLSearchParams({ account: username, password });
      const check = await fetch(`${state.accounts}account/verifyCredentials`, { method: 'POST', body });
      if (!check.ok || username !== c.req.query('email')) return c.json({}, 401);
      const key = `key${granted.size}`;
      granted.set(key, username);
      return c.json({ key, expiration: 3600 });
    })
    .get(`${SIGN_ON}/authenticate/`, (c) => c.html(page(`Hello ${granted.get(c.req.query('token')) ?? 'stranger'}`)))
    .get('/', (c) => c.html(page('Hello stranger')))
    .get('/vivovudi/', (c) => c.html(page('Hello guest')))
    .get('/embed/:video', (c) => c.html(page(`Video ${c.req.param('video')}`)))
    .get('/tag.js', (c) => {
      const report = `(entry) => fetch('${new URL('/report', c.req.url)}', { method: 'POST', body: JSON.stringify([...entry]) }).catch(() => {})`;
      return c.body(`dataLayer.forEach(dataLayer.push = ${report})`, 200, { 'Content-Type': 'text/javascript' });
    })
    .post('/report', async (c) => c.json(state.reports.push(await c.req.text())))
    .post('/heard', async (c) => c.json(state.heard.push(await c.req.text())));

  const server = await new Promise<ServerType>((resolve) => {
    const started = serve({ fetch: site.fetch, port: 0, hostname: '127.0.0.1', overrideGlobalObjects: false }, () => resolve(started));
  });
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

  return Object.assign(state, {
    origin,
    stop: () => void server.close(),
    /** For a build that has all of these. */
    settings: {
      VITE_COMPANION_HOST: `${origin}/`,
      VITE_YOUTUBE_PLAYER_HOST: origin,
      VITE_SITE_LINK: `${origin}/`,
      VITE_SOCIAL_PAGES_LINK: `${origin}/`,
      VITE_ANALYTICS_ID: 'G-TEST',
      VITE_ANALYTICS_SCRIPT: `${origin}/tag.js`,
      VITE_ANALYTICS_COLLECTOR: origin,
    },
  });
}
