import type { Context } from 'hono';
import { getMimeType, mimes } from 'hono/utils/mime';
import { findFile } from './findFile';
import { GZIP_HEADERS, takesGzip } from './gzipAnswers';
import { isWorthPacking, readPacked } from './readPacked';
import { readPart } from './readPart';
import { sendShared } from './sendShared';

const TYPES = { ...mimes, wav: 'audio/wav' };

/** Answers a file of the folder, or the part of it that the request asks for; nothing when there is no such file. */
export async function serveFile(c: Context, folder: string, path: string): Promise<Response | undefined> {
  const found = await findFile(folder, path);
  if (!found) return;

  const { file, version, etag } = found;
  const { size } = version;
  const headers = { 'Content-Type': getMimeType(file, TYPES) ?? 'application/octet-stream', 'Accept-Ranges': 'bytes', ETag: etag };
  const body = (start: number, end: number) => (size === 0 ? null : readPart(file, version, start, end));

  // A part of the new file would not fit to the parts that the client has of an older one.
  const range = [undefined, etag].includes(c.req.header('If-Range')) && readRange(c.req.header('Range'), size);
  if (!range && takesGzip(c) && isWorthPacking(headers['Content-Type'], found))
    return sendShared(c, await readPacked(file, etag, () => body(0, size - 1)), { ...headers, ...GZIP_HEADERS, ETag: `W/${etag}` });
  if (!range) return c.newResponse(body(0, size - 1), 200, { ...headers, 'Content-Length': `${size}` });
  const { start, end } = range;
  if (start > end) return c.body(null, 416, { 'Content-Range': `bytes */${size}` });
  const part = { 'Content-Range': `bytes ${start}-${end}/${size}`, 'Content-Length': `${end - start + 1}` };
  return c.newResponse(body(start, end), 206, { ...headers, ...part });
}

/** The first and the last byte that are asked for. A client that wants several ranges at once gets the whole file. */
function readRange(header = '', size: number): { start: number; end: number } | undefined {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header) ?? [];
  if (first) return { start: Number(first), end: last ? Math.min(Number(last), size - 1) : size - 1 };
  return last ? { start: Math.max(0, size - Number(last)), end: size - 1 } : undefined;
}
