import type { HttpBindings } from '@hono/node-server';
import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import { syncLimits } from '../../app/utils/database/sync/syncLimits';
import type { SignedIn } from '../accounts/checkCredentials';
import { Room } from '../base/Room';
import { whenRead } from './whenRead';

const MOST_OF_ACCOUNT = 4;
/** So that no account takes all the room for bodies. */
const ACCOUNT_BODIES_BYTES = syncLimits.REQUEST_BYTES;
/** Of all bodies that are on their way or waiting. */
const BODIES_BYTES = 4 * syncLimits.REQUEST_BYTES;
/** A connection holds as much by itself, so a client that holds a short body back keeps no other waiting. */
const SHORT_BYTES = 65_536;

export type SyncEnv = { Bindings: Partial<HttpBindings>; Variables: { account: SignedIn } };

const accounts = new Map<number, Room>();
const bodies = new Room(BODIES_BYTES, SHORT_BYTES);

/** Bounds what the syncs under way hold, for each account and in all. A sync ends when its answer is read. It reads nothing of the body. */
export const limitSyncs = createMiddleware<SyncEnv>(async (c, next) => {
  const bytes = bodyBytes(c);
  const leave = await enterAccount(c.var.account.uid, bytes);
  try {
    await bodies.use(bytes, next);
  } catch (error) {
    leave();
    throw error;
  }
  // Tests have no socket.
  if (c.env?.outgoing) whenRead(c.env as HttpBindings, Number(c.res.headers.get('Content-Length')), leave);
  else leave();
});

async function enterAccount(uid: number, bytes: number): Promise<() => void> {
  const room = accounts.get(uid) ?? new Room(ACCOUNT_BODIES_BYTES);
  accounts.set(uid, room);
  const leave = await room.enter(Math.max(bytes, ACCOUNT_BODIES_BYTES / MOST_OF_ACCOUNT));
  return () => {
    leave();
    if (room.isEmpty) accounts.delete(uid);
  };
}

/** A body without a stated length may have any. */
function bodyBytes({ req }: Context): number {
  const stated = req.header('Transfer-Encoding') ? undefined : req.header('Content-Length');
  return Number(stated ?? syncLimits.REQUEST_BYTES);
}
