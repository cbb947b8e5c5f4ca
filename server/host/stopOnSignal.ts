import type { Server, ServerResponse } from 'node:http';
import type { Socket } from 'node:net';
import { serverStore } from '../store/serverStore';

/** A client can hold a request open for ever. */
const PATIENCE_SECONDS = 25;

/** At SIGTERM or Ctrl-C the server takes no new request and finishes those under way. The process ends when it has nothing left to do. */
export function stopOnSignal(server: Server): void {
  const underWay = new Map<Socket, ServerResponse>();

  // Browsers open connections ahead of need, and `close` would wait for those.
  const hangUpWhenDone = () => !server.listening && !underWay.size && server.closeAllConnections();

  server.prependListener('request', ({ socket }, response) => {
    underWay.set(socket, response);
    if (!server.listening) makeLast(response);
    response.on('close', () => {
      underWay.delete(socket);
      hangUpWhenDone();
    });
  });

  function stop(): void {
    // Under npm, Ctrl-C arrives twice.
    if (!server.listening) return;
    server.close(() => void serverStore.close());
    console.log(`The server stops. Requests under way: ${underWay.size}.`);
    underWay.forEach(makeLast);
    hangUpWhenDone();
    setTimeout(giveUp, PATIENCE_SECONDS * 1000).unref();
  }

  process.on('SIGTERM', stop).on('SIGINT', stop);
}

/** Tells the client to send nothing more on this connection. */
function makeLast(response: ServerResponse): void {
  if (!response.headersSent) response.setHeader('Connection', 'close');
}

function giveUp(): void {
  console.error(`What was still under way after ${PATIENCE_SECONDS} seconds is cut off.`);
  process.exit(1);
}
