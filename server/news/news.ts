import { type Context, Hono } from 'hono';
import { html } from 'hono/html';
import { publicUrl } from '../base/publicUrl';
import { type Post, readNews } from './readNews';

function item({ title, link, date = '' }: Post, app: string) {
  const time = new Date(date);
  const pubDate = Number.isNaN(time.getTime()) ? '' : html`<pubDate>${time.toUTCString()}</pubDate>`;
  return html`<item><title>${title}</title><link>${link.startsWith('#') ? app + link : link}</link>${pubDate}</item>`;
}

async function feed(c: Context, language: string): Promise<Response> {
  // The request's own host may count here: nobody but its sender gets these links.
  const app = process.env.PUBLIC_URL ? publicUrl() : new URL('/', c.req.url).href;
  const items = (await readNews(language)).map((post) => item(post, app));
  const rss = await html`<?xml version="1.0" encoding="UTF-8"?>
<rss version="2.0"><channel><title>KavaTrilo</title><link>${app}</link><description>KavaTrilo</description>${items}</channel></rss>`;
  return c.body(`${rss}`, 200, { 'Content-Type': 'application/rss+xml; charset=utf-8', 'Cache-Control': 'no-cache' });
}

/** The news as RSS, by interface language. French has the address without one. */
export const news = new Hono().get('/feed/', (c) => feed(c, 'fr')).get('/:language/feed/', (c) => feed(c, c.req.param('language')));
