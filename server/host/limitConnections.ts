import type { Server } from 'node:http';
import type { Socket } from 'node:net';

/** Each may hold a request and pieces of an answer, and has the others wait for its own. */
const MOST_CONNECTIONS = 1000;
/** So many of the newest are not taken for idle before their first answer: the request may still be on its way. */
const SPARED = 200;
/** Without a byte either way. The app gives up after 31 seconds. */
const SILENCE_MS = 40_000;

/**
 * Ends a connection on which nothing moves, and earlier when there are too many: first the one that has had no request under way for
 * the longest time, then one that does not read its answer.
 */
export function limitConnections(server: Server): void {
  /** The one that has come, asked or been answered last comes last. */
  const sockets = new Set<Socket>();
  /** From a request's head to the end of its answer. */
  const busy = new WeakSet<Socket>();
  const putLast = (socket: Socket) => sockets.delete(socket) && sockets.add(socket);

  server.setTimeout(SILENCE_MS);
  server.on('connection', (socket: Socket) => {
    sockets.add(socket);
    socket.on('close', () => sockets.delete(socket));
    if (sockets.size <= MOST_CONNECTIONS) return;
    const all = [...sockets];
    const idle = all.find((one, place) => !busy.has(one) && (one.bytesWritten > 0 || place < all.length - SPARED));
    const surplus = idle ?? all.find(({ writableLength }) => writableLength > 0) ?? all[0]!;
    sockets.delete(surplus);
    surplus.destroy();
  });

  server.prependListener('request', ({ socket, headers }, response) => {
    // No browser and no proxy sends a request before it has the last answer, and thousands of answers could wait for one.
    if (busy.has(socket)) return void socket.destroy();
    busy.add(socket);
    putLast(socket);
    response.on('close', () => {
      busy.delete(socket);
      putLast(socket);
    });
    // Every client of the app states a length. A body in chunks may come byte by byte, each of which takes as long as a whole piece.
    if (headers['transfer-encoding']) response.writeHead(411, { Connection: 'close' }).end();
  });
}
