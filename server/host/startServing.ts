import { once } from 'node:events';
import { access, constants, mkdir } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { getRequestListener } from '@hono/node-server';
import { setOwnAddress } from '../base/publicUrl';
import { folders } from '../folders';
import { serverStore } from '../store/serverStore';
import { describeServer } from './describeServer';
import { limitConnections } from './limitConnections';
import { site } from './site';
import { stopOnSignal } from './stopOnSignal';

const DEFAULT_PORT = 8080;
/** Connections that wait for a busy moment to end. Whoever finds no place among them tries again after seconds. */
const BACKLOG = 4096;
/** For a request to arrive. The app gives up after 31 seconds. */
const PATIENCE = { requestTimeout: 40_000, connectionsCheckingInterval: 5000 };

/** Rejects with a message for the host, who should hear of a fault now and not from the first learner. */
export async function startServing(): Promise<void> {
  await access(folders.web).catch(failWith('The web build is missing: start the server in the folder of "npm run build"'));
  await makeDataFolder().catch(failWith('DATA_FOLDER cannot be written to'));
  await openStore().catch(failWith(`The store in ${process.env.DATABASE_URL ? 'DATABASE_URL' : 'DATA_FOLDER'} cannot be opened`));
  const server = await listen().catch(failWith('The server cannot listen at HOST and PORT'));
  stopOnSignal(server);
  announce(server.address() as AddressInfo);
}

/** An error that sums up several, one for each address of a name, has only a code. */
const failWith = (what: string) => (error: NodeJS.ErrnoException) => {
  throw new Error(`${what} (${error.message || error.code}).`);
};

async function makeDataFolder(): Promise<void> {
  await mkdir(folders.data, { recursive: true });
  await access(folders.data, constants.W_OK);
}

const openStore = () => serverStore.transaction((run) => run('SELECT 1'));

async function listen(): Promise<Server> {
  const answer = getRequestListener(site.fetch);
  const server = createServer(PATIENCE, (request, response) => {
    const isRefused = request.socket.destroyed || response.writableEnded;
    if (!isRefused) void answer(request, response);
  });
  limitConnections(server);
  const port = Number(process.env.PORT || DEFAULT_PORT);
  await once(server.listen({ port, host: process.env.HOST || undefined, backlog: BACKLOG }), 'listening');
  return server;
}

function announce({ address, family, port }: AddressInfo): void {
  const isEverywhere = address === '::' || address === '0.0.0.0';
  const url = `http://${isEverywhere ? 'localhost' : family === 'IPv6' ? `[${address}]` : address}:${port}/`;
  setOwnAddress(url);
  console.log(
    [`The app runs at ${url}${isEverywhere ? ' and at every other address of this machine' : ''}`, ...describeServer()].join('\n'),
  );
}
