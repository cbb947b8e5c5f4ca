import type { Server } from 'node:http';
import type { Socket } from 'node:net';

/** Each may hold a request and pieces of an answer, and has the others wait for its own. */
const MOST_CONNECTIONS = 1000;
/** Without a byte either way. The app gives up after 31 seconds. */
const SILENCE_MS = 40_000;

/** Ends a connection on which nothing moves, and earlier when there are too many: first one that waits for its client, not for the server. */
export function limitConnections(server: Server): void {
  /** The one that has asked last comes last. */
  const sockets = new Set<Socket>();
  const isAnswered = new WeakMap<Socket, boolean>();
  const waitsForClient = (socket: Socket) => isAnswered.get(socket) || socket.writableLength > 0;

  server.setTimeout(SILENCE_MS);
  server.on('connection', (socket: Socket) => {
    sockets.add(socket);
    socket.on('close', () => sockets.delete(socket));
    if (sockets.size <= MOST_CONNECTIONS) return;
    const surplus = [...sockets].find(waitsForClient) ?? [...sockets][0]!;
    sockets.delete(surplus);
    surplus.destroy();
  });

  server.prependListener('request', ({ socket, headers }, response) => {
    // No browser and no proxy sends a request before it has the last answer, and thousands of answers could wait for one.
    if (isAnswered.get(socket) === false) return void socket.destroy();
    isAnswered.set(socket, false);
    response.on('close', () => isAnswered.set(socket, true));
    if (sockets.delete(socket)) sockets.add(socket);
    // Every client of the app states a length. A body in chunks may come byte by byte, each of which takes as long as a whole piece.
    if (headers['transfer-encoding']) response.writeHead(411, { Connection: 'close' }).end();
  });
}
