import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { syncLimits } from '../../app/utils/database/sync/syncLimits';
import type { Pile } from '../base/Pile';

/** Counts what arrives, whatever the request has announced. */
export async function readBody(c: Context, pile: Pile): Promise<void> {
  const reader = c.req.raw.body?.getReader();
  // A client that hangs up breaks the body off.
  const next = () => reader?.read().catch(() => undefined);
  let length = 0;
  for (let piece = await next(); piece?.value; piece = await next()) {
    length += piece.value.length;
    if (length > syncLimits.REQUEST_BYTES) throw new HTTPException(413, { message: 'The request is too long.' });
    pile.add(piece.value);
  }
}
