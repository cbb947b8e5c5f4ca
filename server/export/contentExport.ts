import { Hono } from 'hono';
import { type FoundFile, findFile } from '../base/findFile';
import { GZIP_HEADERS, takesGzip } from '../base/gzipAnswers';
import { readPacked } from '../base/readPacked';
import { readPart } from '../base/readPart';
import { sendShared } from '../base/sendShared';
import { folders } from '../folders';

/** The names become parts of a path, so they hold neither dots nor slashes. */
const EXPORT = '/export/:translation{[a-z]+}/:course{[a-z0-9_-]+}/:platform{(?:web|android|ios)}/';

/** A course's latest content: what the host has published for the platform, else the built course. It comes wrapped in a call. */
export const contentExport = new Hono().get(EXPORT, async (c) => {
  const { translation, course, platform } = c.req.param();
  const name = `zorv_content_${translation}_${course}.json`;
  const published = `${folders.data}/storage/content/${platform}/${course}${platform === 'ios' ? '/sw' : ''}`;
  const found = (await findFile(published, name)) ?? (await findFile(`${folders.course}/content/${course}`, name));
  if (!found) return c.notFound();
  const headers = { 'Content-Type': 'text/plain; charset=UTF-8', ETag: found.etag };
  if (!takesGzip(c)) return c.newResponse(callWith(found), 200, headers);
  return sendShared(c, await readPacked(`call ${found.file}`, found.etag, () => callWith(found)), { ...headers, ...GZIP_HEADERS });
});

const callWith = ({ file, version }: FoundFile): ReadableStream<Uint8Array> =>
  readPart(file, version, 0, version.size - 1).pipeThrough(
    new TransformStream({
      start: (call) => call.enqueue(Buffer.from('callback(')),
      flush: (call) => call.enqueue(Buffer.from(')')),
    }),
  );
