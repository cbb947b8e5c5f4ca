import { once } from 'node:events';
import { createServer, type RequestListener } from 'node:http';
import { type AddressInfo, connect, type Socket } from 'node:net';
import { getRequestListener } from '@hono/node-server';
import { expect, it, onTestFinished } from 'vitest';
import { app } from '../app';
import { limitConnections } from './limitConnections';

async function startServer(listener: RequestListener = getRequestListener(app.fetch)) {
  const server = createServer(listener);
  limitConnections(server);
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as AddressInfo;
  const sockets = new Set<Socket>();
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
  /** One by one: whoever finds the system's queue full tries again after seconds, each time after twice as many. */
  const sendMany = async (count: number, text: string) => {
    for (let sent = 0; sent < count; sent++) {
      const served = once(server, 'connection');
      send(text);
      await served;
    }
  };
  return { server, send, sendMany, address: `http://127.0.0.1:${port}` };
}

const GET = 'GET /account/site.css HTTP/1.1\r\nHost: localhost\r\n\r\n';

it('more clients than there is room for, none of which reads its answer, keep nobody else from one', async () => {
  const { server, sendMany, address } = await startServer();
  let closed = 0;
  const tenClosed = new Promise<void>((resolve) => {
    server.on('connection', (socket) => socket.on('close', () => ++closed === 10 && resolve()));
  });
  await sendMany(1010, GET);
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

const LONG = Buffer.alloc(20_000_000);

/** Works on "/endless" without an end. */
const answer: RequestListener = ({ url }, response) => void (url !== '/endless' && response.end(url === '/long' ? LONG : 'short'));
const answerWhole: RequestListener = (request, response) => void request.resume().on('end', () => answer(request, response));
const last = (method: string, path: string) => `${method} ${path} HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\n`;

async function lengthOf(socket: Socket): Promise<number> {
  let length = 0;
  for await (const piece of socket) length += piece.length;
  return length;
}

it.each([
  ['never ask anything', ''],
  ['send half a request', 'GET / HTTP/1.1\r\nHo'],
  ['have their answer', GET],
])(
  'a thousand connections that %s cut off no slow download and no slow upload',
  async (_, text) => {
    const { server, send, sendMany } = await startServer(answerWhole);
    const asked = once(server, 'request');
    const download = send(`${last('GET', '/long')}\r\n`);
    await asked;
    const begun = once(server, 'request');
    const upload = send(`${last('POST', '/')}Content-Length: 2\r\n\r\n1`);
    await begun;
    await sendMany(1100, text);
    upload.write('2');
    expect(await lengthOf(upload)).toBeGreaterThan(0);
    expect(await lengthOf(download)).toBeGreaterThan(LONG.length);
  },
  30_000,
);

it('connections that have their answer give way before a slow upload, however many others are busy', async () => {
  const { server, send, sendMany } = await startServer(answerWhole);
  const begun = once(server, 'request');
  const upload = send(`${last('POST', '/')}Content-Length: 2\r\n\r\n1`);
  await begun;
  await sendMany(850, `${last('GET', '/endless')}\r\n`);
  await sendMany(300, GET);
  upload.write('2');
  expect(await lengthOf(upload)).toBeGreaterThan(0);
}, 30_000);

it('who has just come may ask, however many others keep the server busy and go on coming', async () => {
  const { server, send, sendMany } = await startServer(answer);
  await sendMany(1000, `${last('GET', '/endless')}\r\n`);
  const served = once(server, 'connection');
  const newcomer = send('');
  await served;
  await sendMany(100, `${last('GET', '/endless')}\r\n`);
  newcomer.write(`${last('GET', '/')}\r\n`);
  expect(await lengthOf(newcomer)).toBeGreaterThan(0);
}, 30_000);
