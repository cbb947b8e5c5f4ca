import { once } from 'node:events';
import { createServer } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { getRequestListener } from '@hono/node-server';
import { expect, it, onTestFinished } from 'vitest';
import { app } from '../app';
import { limitConnections } from './limitConnections';

async function startServer() {
  const server = createServer(getRequestListener(app.fetch));
  limitConnections(server);
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as AddressInfo;
  const sockets = new Set<ReturnType<typeof connect>>();
  onTestFinished(async () => {
    for (const socket of sockets) socket.destroy();
    await once(server.close(), 'close');
  });
  /** Sends it, and reads nothing. */
  const send = (text: string) => {
    const socket = connect(port, '127.0.0.1').on('error', () => {});
    sockets.add(socket.pause());
    socket.write(text);
    return socket;
  };
  return { server, send, address: `http://127.0.0.1:${port}` };
}

const GET = 'GET /account/site.css HTTP/1.1\r\nHost: localhost\r\n\r\n';

it('more clients than there is room for, none of which reads its answer, keep nobody else from one', async () => {
  const { server, send, address } = await startServer();
  let closed = 0;
  const tenClosed = new Promise<void>((resolve) => {
    server.on('connection', (socket) => socket.on('close', () => ++closed === 10 && resolve()));
  });
  for (let count = 0; count < 1010; count++) {
    // One by one: whoever finds the system's queue full tries again after seconds, each time after twice as many.
    const served = once(server, 'connection');
    send(GET);
    await served;
  }
  await tenClosed;
  expect((await fetch(`${address}/account/site.css`)).status).toBe(200);
}, 30_000);

it('one connection cannot have thousands of answers wait', async () => {
  const { server, send } = await startServer();
  const served = once(server, 'connection');
  send(GET.repeat(5000));
  const [socket] = await served;
  await once(socket, 'close');
});
