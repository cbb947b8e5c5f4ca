import { Hono } from 'hono';
import { serveFile } from '../base/serveFile';
import { folders } from '../folders';

/**
 * The course that the app carries along. Browsers ask for "….json.gz": that is the plain file,
 * which travels compressed anyway, and in development is the only one.
 */
export const course = new Hono().get('/:path{.+}', async (c) => {
  const path = c.req.param('path').replace(/\.json\.gz$/, '.json');
  return (await serveFile(c, folders.course, path)) ?? c.notFound();
});
