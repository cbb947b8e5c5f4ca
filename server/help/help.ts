import { Hono } from 'hono';
import { Door } from '../base/Door';
import { limitBody } from '../base/limitBody';
import { PAGE_POLICY } from '../base/safeHeaders';
import { readRequest, storeRequest } from './helpRequests';
import { siteFiles } from './site/siteFiles';

const MAX_REQUEST_BYTES = 32_768;

const door = new Door();

/** The help site and its contact form. */
export const help = new Hono()
  .post('/contact', limitBody(MAX_REQUEST_BYTES), async (c) => {
    const request = readRequest(await c.req.json().catch(() => null));
    if (!request) return c.body(null, 400);
    return c.body(null, (await door.pass([c], () => storeRequest(request))) ? 201 : 429);
  })
  .get('/*', async (c, next) => {
    // Apps open the site's home with a second slash, and its files then have that too.
    const file = siteFiles.get(c.req.path.replace(/^.*?\/messages\/+/, ''));
    if (!file) return next();
    return c.body(file.text, 200, { 'Content-Type': `${file.type}; charset=utf-8`, 'Content-Security-Policy': PAGE_POLICY });
  });
