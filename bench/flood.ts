import { type ChildProcess, execFileSync } from 'node:child_process';
import { randomBytes, randomUUID } from 'node:crypto';
import { mkdtemp, rm } from 'node:fs/promises';
import { connect, type Socket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import type { SentRow, WireRequest } from '../app/utils/database/sync/wire';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { createAccount } from '../server/accounts/accounts';
import { issueToken } from '../server/accounts/tokens';
import '../server/app'; // declares the tables
import { openStore } from '../server/store/openStore';
import { postgresEngine } from '../server/store/postgresEngine';
import type { Store } from '../server/store/Store';
import { storeRows } from '../server/sync/syncedRows';
import { postSync } from './parts/postSync';

const [FLOODERS, LEARNERS] = [5, 5];
const FLOOD_MS = 30_000;
const MOST_MEGABYTES = 1500;
/** An account that refuses none gets no more. */
const MOST_PARTS = 15;
const APP_TIMEOUT_MS = 31_000;

type Account = { uid: number; authorization: string };

/** Some accounts have stored all that they can and ask for it again and again, reading nothing. Another fills up. Others learn. */
export async function measure() {
  const url = process.env.TEST_DATABASE_URL;
  return [...(await flood('file')), ...(url ? await inOwnSchema(url, (own) => flood('PostgreSQL', own)) : [])];
}

async function inOwnSchema<T>(url: string, work: (url: string) => Promise<T>): Promise<T> {
  const [postgres, schema] = [postgresEngine(url), `bench_${randomBytes(6).toString('hex')}`];
  await postgres.transaction((run) => run(`CREATE SCHEMA ${schema}`));
  try {
    return await work(`${url}${url.includes('?') ? '&' : '?'}options=-csearch_path%3D${schema}`);
  } finally {
    await postgres.transaction((run) => run(`DROP SCHEMA ${schema} CASCADE`));
    await postgres.close();
  }
}

async function flood(name: string, databaseUrl = '') {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  const { flooders, filler, learners } = await prepareAccounts(folder, databaseUrl);
  const env = { HOST: '127.0.0.1', DATA_FOLDER: folder, DATABASE_URL: databaseUrl };
  const { address, stop, process: server } = await startBuiltApp('.', { env });
  const sockets = flooders.flatMap((flooder) => ask(address, flooder));
  try {
    const end = performance.now() + FLOOD_MS;
    const memory = watchMemory(server, end);
    const filling = fill(address, filler, end);
    const syncs = (await Promise.all(learners.map((learner) => learn(address, learner, end)))).flat();
    await filling;
    const failed = syncs.filter((status) => status !== 200).length;
    return [
      { name: `flood, ${name}: memory of the server`, value: await memory, unit: 'MB', limit: 1000 },
      { name: `flood, ${name}: syncs of others that failed`, value: failed, unit: `of ${syncs.length}`, limit: 0 },
    ];
  } finally {
    for (const socket of sockets) socket.destroy();
    await stop();
    await rm(folder, { recursive: true });
  }
}

async function prepareAccounts(folder: string, databaseUrl: string) {
  const store = await openStore(folder, databaseUrl);
  const accounts: Account[] = [];
  while (accounts.length < FLOODERS + LEARNERS + 1) accounts.push(await signUp(store));
  const [filler, ...others] = accounts as [Account, ...Account[]];
  const flooders = others.splice(0, FLOODERS);
  for (const { uid } of flooders) await storeAll(store, uid);
  await store.close();
  return { flooders, filler, learners: others };
}

const signUp = (store: Store): Promise<Account> =>
  store.transaction(async (run) => {
    const { uid, address } = (await createAccount(run, `${randomUUID()}@school.example`, null))!;
    return { uid, authorization: `Basic ${btoa(`${address}:${await issueToken(run, uid)}`)}` };
  });

/** As much as the account may hold. */
async function storeAll(store: Store, uid: number): Promise<void> {
  const version = { changedAt: 1, answeredAt: 0, answers: 0 };
  for (let part = 1; part <= MOST_PARTS; part++) {
    const rows = manyRows().map((row) => ({ ...row, version, opening: null }));
    const isStored = await store
      .transaction((run) => storeRows(run, { uid, course: 'es' }, part, rows, new Map()))
      .then(
        () => true,
        () => false,
      );
    if (!isStored) return;
  }
}

const cardOf = (es: string): SentRow => ({
  table: 'user_card',
  key: `key:${randomUUID()}`,
  row: { es },
  mark: 1,
  time: Date.now(),
  version: null,
});

/** Not Latin, and hard to pack. */
const manyRows = () => Array.from({ length: 10_000 }, () => cardOf(`ł${randomBytes(500).toString('base64')}`));

function requestOf(rows: SentRow[]): string {
  const device = { cursor: null, previousCursor: null, serverAhead: 0, opening: randomUUID(), earlier: [] };
  return JSON.stringify({ info: {}, course: 'es', marker: null, ...device, rows } satisfies WireRequest);
}

/** 120 requests on one connection, and one on each of 40 more. */
function ask(address: string, { authorization }: Account): Socket[] {
  const body = requestOf([]);
  const head = `POST /content/appsync HTTP/1.1\r\nHost: localhost\r\nAuthorization: ${authorization}\r\nContent-Length: ${body.length}\r\n\r\n`;
  return [120, ...Array(40).fill(1)].map((times) => {
    const socket = connect(Number(new URL(address).port), '127.0.0.1').on('error', () => {});
    socket.pause().write(`${head}${body}`.repeat(times));
    return socket;
  });
}

/** One monstrous row, then ordinary ones. */
async function fill(address: string, { authorization }: Account, end: number): Promise<void> {
  const send = (rows: SentRow[]) => postSync(address, authorization, requestOf(rows)).catch(() => {});
  await send([cardOf(`ł${'a'.repeat(20_000_000)}`)]);
  for (let part = 0; part < MOST_PARTS && performance.now() < end; part++) await send(manyRows());
}

/** Syncs a new card again and again, and answers the statuses. */
async function learn(address: string, { authorization }: Account, end: number): Promise<unknown[]> {
  const statuses = [];
  while (performance.now() < end) {
    const sync = postSync(address, authorization, requestOf([cardOf('casa')])).catch(String);
    statuses.push(await Promise.race([sync, wait(APP_TIMEOUT_MS)]));
    await wait(200);
  }
  return statuses;
}

/** Resolves with the largest figure. A server that is not held back ends here: it would take the machine with it. */
async function watchMemory(server: ChildProcess, end: number): Promise<number> {
  let most = 0;
  while (performance.now() < end && most < MOST_MEGABYTES) {
    most = Math.max(most, Number(execFileSync('ps', ['-o', 'rss=', '-p', `${server.pid}`])) / 1024);
    await wait(100);
  }
  if (most >= MOST_MEGABYTES) server.kill('SIGKILL');
  return most;
}
