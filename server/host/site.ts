import { Hono } from 'hono';
import { app } from '../app';
import { serveFile } from '../base/serveFile';
import { folders } from '../folders';

/** The web build and its servers on one port. */
export const site = new Hono().route('/', app).get('/:path{.*}', async (c) => {
  const path = c.req.param('path') || 'index.html';
  const answer = await serveFile(c, folders.web, path);
  // The name of a built file changes with its content.
  answer?.headers.set('Cache-Control', path.startsWith('assets/') ? 'max-age=31536000, immutable' : 'no-cache');
  return answer ?? c.notFound();
});
