import type { MiddlewareHandler } from 'hono';
import { bodyLimit } from 'hono/body-limit';

/** Answers 413 to a longer body. One that states a length within the limit passes untouched: the library would first wrap it in a stream. */
export function limitBody(maxBytes: number): MiddlewareHandler {
  const limit = bodyLimit({ maxSize: maxBytes });
  return (c, next) => (Number(c.req.header('Content-Length')) <= maxBytes && !c.req.header('Transfer-Encoding') ? next() : limit(c, next));
}
