import type { HttpBindings } from '@hono/node-server';

const MOST_BYTES = 150_000_000;
/** By then the app has given up. */
const PATIENCE_MS = 31_000;

type Unread = { bytes: number; cutOff(): void };

/** Oldest first. */
const unread = new Set<Unread>();

/**
 * Calls `onEnd` once the client has read the answer to this request, or has gone. A slow client is cut off, and sooner when the
 * unread answers take too much together.
 */
export function whenRead({ incoming, outgoing }: HttpBindings, bytes: number, onEnd: () => void): void {
  const end = () => {
    clearTimeout(timer);
    if (unread.delete(answer)) onEnd();
  };
  const cutOff = () => {
    incoming.socket.destroy();
    end();
  };
  const answer = { bytes, cutOff };
  const timer = setTimeout(cutOff, PATIENCE_MS).unref();
  unread.add(answer);
  if (outgoing.destroyed) end();
  else outgoing.on('close', end);
  makeRoom();
}

function makeRoom(): void {
  let sum = [...unread].reduce((total, { bytes }) => total + bytes, 0);
  for (const { bytes, cutOff } of unread) {
    if (sum <= MOST_BYTES) return;
    sum -= bytes;
    cutOff();
  }
}
