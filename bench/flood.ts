import { type ChildProcess, execFileSync } from 'node:child_process';
import { randomBytes, randomUUID } from 'node:crypto';
import { mkdtemp, rm } from 'node:fs/promises';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { syncLimits } from '../app/utils/database/sync/syncLimits';
import { type SentRow, type WireRequest, type WireRow, wireColumns } from '../app/utils/database/sync/wire';
import course from '../course/course.json' with { type: 'json' };
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { createAccount } from '../server/accounts/accounts';
import { issueToken } from '../server/accounts/tokens';
import '../server/app'; // declares the tables
import { openStore } from '../server/store/openStore';
import { postgresEngine } from '../server/store/postgresEngine';
import type { Store } from '../server/store/Store';
import { storeRows } from '../server/sync/syncedRows';
import { postSync } from './parts/postSync';
import { timed } from './ratio.mjs';

const [FLOODERS, LEARNERS] = [5, 5];
const FLOOD_MS = 8000;
/** Longer than a sync waits for its turn. */
const ASKING_MS = 20_000;
const MOST_MEGABYTES = 1000;
/** An account that refuses none gets no more. */
const MOST_PARTS = 35;
const { REQUEST_BYTES } = syncLimits;
const APP_TIMEOUT_MS = 31_000;

const version = course.record.SOUND_VERSION;

type Account = { uid: number; authorization: string };

/**
 * A client with several full accounts sends one flood after the other, and reads nothing. Then a small account asks for all it has,
 * again and again. Another account fills up. Others learn.
 */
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
  const { flooders, filler, asker, learners } = await prepareAccounts(folder, databaseUrl);
  const env = { HOST: '127.0.0.1', DATA_FOLDER: folder, DATABASE_URL: databaseUrl };
  const { address, stop, process: server } = await startBuiltApp('.', { env });
  try {
    const end = performance.now() + FLOODS.length * FLOOD_MS + ASKING_MS;
    const memory = watchMemory(server, end);
    const [filling, waits] = [fill(address, filler, end), ask(address, end)];
    const syncs = Promise.all(learners.map((learner) => learn(address, learner, end)));
    for (const texts of FLOODS) await sendUnread(address, flooders.flatMap(texts));
    await askForAll(address, asker, end);
    await filling;
    const statuses = (await syncs).flat();
    const failed = statuses.filter((status) => status !== 200).length;
    return [
      { name: `flood, ${name}: memory of the server`, value: await memory, unit: 'MB', limit: MOST_MEGABYTES },
      { name: `flood, ${name}: longest wait for the page`, value: Math.max(...(await waits)) / 1000, unit: 's', limit: 5 },
      { name: `flood, ${name}: syncs of others that failed`, value: failed, unit: `of ${statuses.length}`, limit: 0 },
    ];
  } finally {
    await stop();
    await rm(folder, { recursive: true });
  }
}

async function prepareAccounts(folder: string, databaseUrl: string) {
  const store = await openStore(folder, databaseUrl);
  const accounts: Account[] = [];
  while (accounts.length < FLOODERS + LEARNERS + 2) accounts.push(await signUp(store));
  const [filler, asker, ...others] = accounts as [Account, Account, ...Account[]];
  const flooders = others.splice(0, FLOODERS);
  for (const { uid } of flooders) await storeAll(store, uid);
  for (const { uid } of others) await storePart(store, uid, 1, progressOf(4000, ANSWERED));
  await store.close();
  return { flooders, filler, asker, learners: others };
}

const signUp = (store: Store): Promise<Account> =>
  store.transaction(async (run) => {
    const { uid, address } = (await createAccount(run, `${randomUUID()}@school.example`, null))!;
    return { uid, authorization: `Basic ${btoa(`${address}:${await issueToken(run, uid)}`)}` };
  });

/** As much as the account may hold. */
async function storeAll(store: Store, uid: number): Promise<void> {
  for (let part = 1; part <= MOST_PARTS; part++) {
    const isStored = await storePart(store, uid, part, manyRows()).then(
      () => true,
      () => false,
    );
    if (!isStored) return;
  }
}

function storePart(store: Store, uid: number, part: number, sent: SentRow[]): Promise<void> {
  const version = { changedAt: 1, answeredAt: 0, answers: 0 };
  const rows = sent.map((row) => ({ ...row, version, opening: null }));
  return store.transaction((run) => storeRows(run, { uid, course: 'es' }, part, rows, new Map()));
}

const ANSWERED = Object.fromEntries(wireColumns('card_stat').map(([name]) => [name, 1]));

const sentRow = (row: WireRow): SentRow => ({ ...row, mark: 1, time: Date.now(), version: null });

const progressOf = (cards: number, row: WireRow['row']) =>
  Array.from({ length: cards }, (_, card) => sentRow({ table: 'card_stat', key: `${card}`, row }));

const cardOf = (es: string) => sentRow({ table: 'user_card', key: `key:${randomUUID()}`, row: { es } });

/** Not Latin, and hard to pack. */
const manyRows = () => Array.from({ length: 4000 }, () => cardOf(`ł${randomBytes(500).toString('base64')}`));

function requestOf(rows: SentRow[]): string {
  const device = { cursor: null, previousCursor: null, serverAhead: 0, opening: randomUUID(), earlier: [] };
  return JSON.stringify({ info: {}, course: 'es', marker: null, ...device, rows } satisfies WireRequest);
}

const get = (path: string) => `GET ${path} HTTP/1.1\r\nHost: localhost\r\n\r\n`;

const post = ({ authorization }: Account, body: string, length = Buffer.byteLength(body)) =>
  `POST /content/appsync HTTP/1.1\r\nHost: localhost\r\nAuthorization: ${authorization}\r\nContent-Length: ${length}\r\n\r\n${body}`;

/** What one account sends at once, each text on a connection of its own. */
const FLOODS: ((flooder: Account) => string[])[] = [
  // All that it has stored.
  (flooder) => Array(40).fill(post(flooder, requestOf([]))),
  () => Array(120).fill(get(`/api/storage/sounds/es/${version}/sounds/${version}-es.zip`)),
  () => Array(100).fill(get('/api/content/export/en/es/web/')),
  () => [get('/api/content/export/en/es/web/').repeat(40_000)],
  // Without its last byte.
  (flooder) => Array(4).fill(post(flooder, requestOf(manyRows()), REQUEST_BYTES)),
  // Each takes forty times its length once it is parsed.
  (flooder) => Array(4).fill(post(flooder, `{"info":{"x":[${'{"34":0},'.repeat(430_000)}0]}}`)),
  (flooder) => Array(4).fill(post(flooder, '['.repeat(REQUEST_BYTES))),
];

/** Reads no answer. */
async function sendUnread(address: string, texts: string[]): Promise<void> {
  const sockets = texts.map((text) => {
    const socket = connect(Number(new URL(address).port), '127.0.0.1').on('error', () => {});
    socket.pause().write(text);
    return socket;
  });
  await wait(FLOOD_MS);
  for (const socket of sockets) socket.destroy();
}

/** Many deleted rows take little of the store, and as long to read as others. */
async function askForAll(address: string, { authorization }: Account, end: number): Promise<void> {
  await postSync(address, authorization, requestOf(progressOf(8000, null)));
  const askAgain = async () => {
    while (performance.now() < end) {
      await postSync(address, authorization, requestOf([])).catch(() => {});
      await wait(1000);
    }
  };
  await Promise.all(Array.from({ length: 120 }, askAgain));
}

/** Asks for the page again and again, and answers how long each answer took: for ever when there was none. */
async function ask(address: string, end: number): Promise<number[]> {
  const waits: number[] = [];
  while (performance.now() < end) {
    const load = async () => (await fetch(address, { headers: { connection: 'close' } })).text();
    waits.push(await timed(load).catch(() => Number.POSITIVE_INFINITY));
    await wait(100);
  }
  return waits;
}

/** Rows as long as they may be, then ordinary ones. */
async function fill(address: string, { authorization }: Account, end: number): Promise<void> {
  const send = (rows: SentRow[]) => postSync(address, authorization, requestOf(rows)).catch(() => {});
  for (let part = 0; part < 10; part++) await send([1, 2, 3].map(() => cardOf('a'.repeat(syncLimits.ROW_BYTES - 100))));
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
