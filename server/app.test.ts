import { mkdir, readdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { format } from 'node:util';
import { afterEach, beforeAll, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { startProviders } from '../test/startProviders';
import { hashPassword } from './accounts/passwords';
import { hashOf } from './accounts/tokens';
import { app } from './app';
import { folders } from './folders';
import type { Run } from './store/Store';
import { serverStore } from './store/serverStore';
import { useTestStore } from './store/testStore';
import { writeVariable } from './sync/writeVariable';
import {
  ANA,
  BEA,
  CLEO,
  CURSOR_OF_BEA,
  ENDPOINTS,
  FACEBOOK_TOKEN,
  linkToken,
  PASSWORD,
  PRIVATE,
  SECRET,
  type Sent,
  tokenOf,
} from './testEndpoints';

useTestStore();

const UIDS = { [ANA]: 1, [BEA]: 2, [CLEO]: 3 };
let log: string;

beforeAll(async () => {
  const passwordHash = await hashPassword(PASSWORD);
  await serverStore.transaction((run) => addAccounts(run, passwordHash));
  for (const [file, text] of Object.entries({
    [`${folders.data}/kept.txt`]: PRIVATE,
    [`${folders.data}/storage/pages/news.html`]: 'News',
    [`${folders.data}/config.json`]: '{"es":{"key":{"value":1}}}',
    [`${folders.data}/messages.json`]: '[{"id":1,"course":"es","message":"Hello"}]',
    [`${folders.course}/content/es/zorv_content_en_es.json`]: '{}',
  })) {
    await mkdir(dirname(file), { recursive: true });
    await writeFile(file, text);
  }
  vi.stubEnv('COMPANION_SECRET', SECRET);
});

/** Ana asks, Bea has something to lose, and Cleo has got links by mail. */
async function addAccounts(run: Run, passwordHash: string): Promise<void> {
  for (const [address, uid] of Object.entries(UIDS)) {
    await run('INSERT INTO accounts (uid, address, password_hash) VALUES (?, ?, ?)', [uid, address, address === ANA ? passwordHash : null]);
    await run('INSERT INTO tokens VALUES (?, ?)', [hashOf(tokenOf(address)), uid]);
  }
  for (const course of ['', 'es', PRIVATE]) await writeVariable(run, { uid: UIDS[BEA]!, course }, 'note', PRIVATE);
  await run('UPDATE sync_steps SET cursor_name = ? WHERE step = 1', [CURSOR_OF_BEA]);
  await run("INSERT INTO newsletter_members (list, address, fields) VALUES ('news', ?, '{}')", [ANA]);
}

beforeEach(async () => {
  log = '';
  for (const level of ['debug', 'log', 'info', 'warn', 'error'] as const) {
    vi.spyOn(console, level).mockImplementation((...parts) => {
      log += `${format(...parts)}\n`;
    });
  }
  for (const purpose of ['verify', 'reset']) {
    const link = [hashOf(linkToken(purpose)), UIDS[CLEO]!, purpose, Date.now() + 3_600_000];
    await serverStore.transaction((run) => run('INSERT INTO links VALUES (?, ?, ?, ?) ON CONFLICT DO NOTHING', link));
  }
});

afterEach(() => {
  vi.restoreAllMocks();
  expect(log).not.toMatch(new RegExp(`${SECRET}|token[:=]|Basic `));
});

async function send(route: string, sound: Sent, change: Sent = {}) {
  const [method, ownPath] = route.split(' ');
  const { path = ownPath, body, as } = { ...sound, ...change };
  const fields = Object.entries({ ...sound.fields, ...change.fields }).filter(([, value]) => value !== undefined);
  const form = new URLSearchParams(fields as string[][]);
  const isInBody = method === 'POST' && body === undefined;
  const headers = as && { Authorization: `Basic ${btoa(as.join(':'))}` };
  const answer = await app.request(isInBody ? path! : `${path}?${form}`, { method, headers, body: isInBody ? form : body });
  const text = await answer.text();
  expect(text).not.toContain(PRIVATE);
  return { status: answer.status, text };
}

/** All rows by table, and the names of the data folder's files. A wrong password is meant to be counted. */
async function everythingKept() {
  const listing = process.env.DATABASE_URL
    ? 'SELECT tablename AS name FROM pg_tables WHERE schemaname = current_schema()'
    : "SELECT name FROM sqlite_master WHERE type = 'table'";
  const rows = await serverStore.transaction(async (run) => {
    const names = (await run<{ name: string }>(`${listing} ORDER BY name`)).filter(({ name }) => name !== 'wrong_passwords');
    const tables = [];
    for (const { name } of names) tables.push(await run(`SELECT * FROM ${name} ORDER BY 1, 2`));
    return tables.flat();
  });
  return { rows, files: (await readdir(folders.data, { recursive: true })).sort() };
}

const rowsOfBea = async () => new Set((await everythingKept()).rows.filter(({ uid }) => uid === UIDS[BEA]));

async function trustProviders(): Promise<void> {
  const providers = await startProviders();
  for (const [name, value] of Object.entries(providers.settings)) vi.stubEnv(name, value);
  providers.facebookToken({ user_id: '7', email: 'dora@school.example' }, FACEBOOK_TOKEN);
}

function setForThisTest(name: string, value: string): void {
  const before = process.env[name];
  vi.stubEnv(name, value);
  onTestFinished(() => void vi.stubEnv(name, before));
}

it('has cases for each of its routes', () => {
  // What takes `next` under every method is middleware.
  const routes = app.routes.filter(({ method, handler }) => method !== 'ALL' || handler.length < 2);
  const names = routes.map(({ method, path }) => `${method} ${path.replace(/\{.*?\}/g, '')}`);
  expect(Object.keys(ENDPOINTS).sort()).toEqual([...new Set(names)].sort());
});

describe.each(Object.entries(ENDPOINTS))('%s', (route, { sound, faults }) => {
  it("stores nothing of a faulty request, and grants the sound one without touching another account's rows", async () => {
    if (route.endsWith('setupThirdPartyAccount')) await trustProviders();
    const [before, beasBefore] = [await everythingKept(), await rowsOfBea()];
    for (const [what, change, expected] of faults) {
      const answer = typeof expected === 'number' ? { status: expected } : { status: 200, text: expected };
      expect.soft(await send(route, sound, change), what).toMatchObject(answer);
      expect(await everythingKept(), what).toEqual(before);
    }
    expect((await send(route, sound)).status).toBeOneOf([200, 201]);
    expect(await rowsOfBea()).toEqual(beasBefore);
  });
});

it.each([
  ['the mail server', 'SMTP_URL', `smtp://app:${SECRET}@127.0.0.1:1`, /A mail to account 1 failed/],
  ['the database', 'DATABASE_URL', `postgres://app:${SECRET}@127.0.0.1:1/app`, /GET \/account\/reset failed.*ECONNREFUSED/],
])('logs that %s is down, and no secret with it', async (_, setting, url, entry) => {
  setForThisTest('MAIL_FROM', 'hello@school.example');
  setForThisTest(setting, url);
  await serverStore.close();
  for (const [route, { sound }] of Object.entries(ENDPOINTS)) await send(route, sound);
  expect(log).toMatch(entry);
});
