import { createHmac } from 'node:crypto';
import { gunzipSync } from 'node:zlib';
import { afterEach, expect, it, onTestFinished, vi } from 'vitest';
import { changePassword } from '../accounts/accounts';
import { hashPassword } from '../accounts/passwords';
import { testAccount } from '../accounts/testAccount';
import { app } from '../app';
import { serverStore } from '../store/serverStore';
import { useTestStore } from '../store/testStore';

useTestStore();
afterEach(() => void vi.useRealTimers());

type Credentials = { email: string; secret: string };

const sound = { table: 'variable', key: 'speed', row: { value: 'a\0b' }, mark: 1, time: 0, version: null };
const request = (more?: object) => JSON.stringify({ info: {}, course: 'es', serverAhead: 0, opening: 'one', rows: [], ...more });

const basic = ({ email, secret }: Credentials) => ({ Authorization: `Basic ${Buffer.from(`${email}:${secret}`).toString('base64')}` });
const post = async (credentials: Credentials, body = request()) =>
  app.request('/content/appsync', { method: 'POST', headers: basic(credentials), body });
const statusOf = async (credentials: Credentials, body?: string) => (await post(credentials, body)).status;

it('a token is good for its own account, until the password changes, and is stored as no secret is', async () => {
  const [{ email, uid }, other] = [await testAccount('sesame'), await testAccount()];
  const { token: secret } = await (await post({ email, secret: 'sesame' })).json();
  expect(await (await post({ email, secret })).json()).toSatisfy((answer: { uid: number }) => answer.uid === uid && !('token' in answer));
  expect(await statusOf({ email: other.email, secret })).toBe(401);
  const stored = await serverStore.transaction(async (run) => [await run('SELECT * FROM accounts'), await run('SELECT * FROM tokens')]);
  expect(JSON.stringify(stored)).not.toMatch(new RegExp(`sesame|${secret.slice(6)}`));
  const passwordHash = await hashPassword('barley');
  await serverStore.transaction((run) => changePassword(run, uid, passwordHash));
  expect([await statusOf({ email, secret }), await statusOf({ email, secret: 'barley' })]).toEqual([401, 200]);
});

it.each([
  ['token', {}],
  ['password', {}],
  ['password', { marker: -1 }],
])('a request that holds its body back gets nothing once its %s has ended: %j', async (kind, more) => {
  const account = await testAccount('sesame');
  await post(account);
  // The server asks for the body when the credentials have passed.
  const pull = async (stream: ReadableStreamDefaultController) => {
    await serverStore.transaction((run) => changePassword(run, account.uid, null));
    stream.enqueue(Buffer.from(request(more)));
    stream.close();
  };
  const headers = basic(kind === 'token' ? account : { ...account, secret: 'sesame' });
  const init = { method: 'POST', headers, body: new ReadableStream({ pull }, { highWaterMark: 0 }), duplex: 'half' };
  expect((await app.request('/content/appsync', init)).status).toBe(401);
});

it.each([
  ['a body that is not what it claims to be', 'multipart/form-data; boundary=x', '--x broken', 200],
  ["another account's address", 'application/x-www-form-urlencoded', 'account=bea%40school.example', 401],
])('the list of courses is asked for with %s', async (_, type, body, status) => {
  const headers = { ...basic(await testAccount()), 'Content-Type': type };
  expect((await app.request('/content/getUserAppsInfo', { method: 'POST', headers, body })).status).toBe(status);
});

it('ten wrong passwords, also at once, stop passwords for 15 minutes, but no token', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const account = await testAccount('sesame');
  const statuses = (secrets: string[]) => Promise.all(secrets.map((secret) => statusOf({ ...account, secret })));
  expect(new Set(await statuses(Array(6).fill(['', 'token:dead']).flat()))).toEqual(new Set([401]));
  expect((await statuses(Array(14).fill('guess'))).sort()).toEqual([...Array(10).fill(401), ...Array(4).fill(429)]);
  expect(await statuses(['sesame', account.secret])).toEqual([429, 200]);
  vi.advanceTimersByTime(15 * 60_000);
  expect(await statuses(['sesame'])).toEqual([200]);
});

it("the companion site's word makes an account and gets no token, and counts only under the shared secret", async () => {
  const vouched = (key: string) => ({
    email: 'Ana@companion.example',
    secret: `email_hash:${createHmac('sha256', key).update('ana@companion.example').digest('hex')}`,
  });
  vi.stubEnv('COMPANION_SECRET', '');
  expect(await statusOf(vouched(''))).toBe(401);
  vi.stubEnv('COMPANION_SECRET', 'shared');
  expect(await statusOf(vouched('other'))).toBe(401);
  const [first, second] = await Promise.all([1, 2].map(async () => (await post(vouched('shared'))).json()));
  expect([first.uid, first.token]).toEqual([second.uid, undefined]);
  expect(await statusOf({ ...vouched('shared'), secret: 'null' })).toBe(401);
});

it.each([
  ['an unknown table', { table: 'card' }],
  ['a table of every object', { table: 'constructor' }],
  ['an unknown column', { row: { value: '1', 'x) --': 1 } }],
  ['a missing value', { row: {} }],
  ['a value that is none', { row: { value: {} } }],
  ['an id that is no number', { table: 'card_stat', key: 'one', row: null }],
  ["an id of one device's own", { table: 'user_card', key: '90000001', row: {} }],
  ['one row twice', { key: 'speed' }],
])('%s gets 400, and nothing is stored', async (_, fault) => {
  const account = await testAccount();
  expect(await statusOf(account, request({ rows: [sound, { ...sound, key: 'theme', ...fault }] }))).toBe(400);
  expect((await (await post(account)).json()).rows).toEqual([]);
});

it('credentials come before the body, which has a limit', async () => {
  const [account, large] = [await testAccount(), ' '.repeat(4_000_001)];
  expect([await statusOf({ ...account, secret: '' }, large), await statusOf(account, large), await statusOf(account, '{')]).toEqual([
    401, 413, 400,
  ]);
});

it.each([
  ['nested lists', '['.repeat(3_000_000)],
  ['records that take forty times their length', request({ info: { x: Array(400_000).fill({ 34: 0 }) } })],
])('a body of %s is refused before it is parsed', async (_, body) => {
  const account = await testAccount();
  const parse = vi.spyOn(JSON, 'parse');
  onTestFinished(() => parse.mockRestore());
  expect(await statusOf(account, body)).toBe(400);
  expect(parse).not.toHaveBeenCalled();
});

it("an account's openings and steps take no more than so much of the store", async () => {
  const account = await testAccount();
  const name = (opening: number) => `${opening}`.padStart(36, '0');
  const send = (number: number, more = {}) => {
    const earlier = Array.from({ length: 20 }, (_, i) => ({ opening: name(20 * number + i), mark: 1 }));
    return statusOf(account, request({ earlier, rows: [{ ...sound, mark: number + 1, row: { value: `${number}` } }], ...more }));
  };
  expect([await send(0, { opening: `${name(0)}0` }), await send(0, { course: `${name(0)}0` })]).toEqual([400, 400]);
  await serverStore.transaction((run) => run('UPDATE accounts SET step = 20000 WHERE uid = ?', [account.uid]));
  await serverStore.transaction((run) => run("INSERT INTO sync_steps VALUES (?, 1, 'first')", [account.uid]));
  for (let number = 0; number < 60; number++) expect(await send(number)).toBe(200);
  const count = (table: string) =>
    serverStore.transaction((run) => run(`SELECT count(*) AS nb FROM ${table} WHERE uid = ?`, [account.uid]));
  const [[openings], [steps]] = [await count('sync_openings'), await count('sync_steps')];
  expect(openings!.nb).toBeLessThan(1021);
  expect(steps!.nb).toBe(60);
});

it.each(['gzip', 'identity'])('a long answer arrives whole, as %s', async (encoding) => {
  const account = await testAccount();
  const rows = Array.from({ length: 7 }, (_, i) => note(`${i}`, 100_000 + i));
  await post(account, request({ rows }));
  const headers = { ...basic(account), 'Accept-Encoding': encoding };
  const answer = await app.request('/content/appsync', { method: 'POST', headers, body: request() });
  const bytes = Buffer.from(await answer.arrayBuffer());
  expect(answer.headers.get('Content-Length')).toBe(`${bytes.length}`);
  expect(JSON.parse(`${encoding === 'gzip' ? gunzipSync(bytes) : bytes}`).rows).toMatchObject(rows.map(({ key, row }) => ({ key, row })));
});

const note = (key: string, length: number) => ({ ...sound, key, row: { value: 'ł'.repeat(length) } });
const sizeOf = async ({ uid }: { uid: number }) =>
  (await serverStore.transaction((run) => run('SELECT synced_bytes FROM accounts WHERE uid = ?', [uid])))[0]!.synced_bytes;

it('an account that holds long requests back keeps no other from sending one', async () => {
  const [account, other] = [await testAccount(), await testAccount()];
  const senders: ReadableStreamDefaultController[] = [];
  const heldBack = Array.from({ length: 4 }, () => {
    const body = new ReadableStream({ start: (sender) => void senders.push(sender) });
    return app.request('/content/appsync', { method: 'POST', headers: basic(account), body, duplex: 'half' } as RequestInit);
  });
  expect(await statusOf(other, request({ rows: [note('long', 100_000)] }))).toBe(200);
  for (const sender of senders) sender.close();
  await Promise.all(heldBack);
});

it('a row that is too long stays on its device, and the others are stored', async () => {
  const account = await testAccount();
  const { rows } = await (await post(account, request({ rows: [note('long', 500_000), sound] }))).json();
  expect(rows).toMatchObject([{ key: 'speed' }]);
});

it('an account that is full takes less, but no more, and an older store learns what each account holds', async () => {
  const account = await testAccount();
  const fill = (opening: number, length: number) => {
    const rows = Array.from({ length: 9 }, (_, i) => note(`${opening}-${i}`, length));
    return statusOf(account, request({ opening: `${opening}`, marker: -1, rows }));
  };
  await serverStore.transaction((run) => run('UPDATE accounts SET synced_bytes = 98000000 WHERE uid = ?', [account.uid]));
  expect([await fill(1, 100_000), await fill(2, 100_000), await fill(3, 10)]).toEqual([200, 413, 200]);
  const held = Number(await sizeOf(account)) - 98_000_000;
  await serverStore.transaction(async (run) => {
    await run('ALTER TABLE accounts DROP COLUMN synced_bytes');
    await run("UPDATE made_tables SET statements = statements - 2 WHERE topic = 'syncedRows'");
  });
  await serverStore.close();
  expect(await sizeOf(account)).toBe(held);
});

it("with another account's cursor nothing is stored", async () => {
  const [ana, bea] = [await testAccount(), await testAccount()];
  const { cursor, rows } = await (await post(ana, request({ rows: [sound] }))).json();
  expect(rows).toMatchObject([{ row: sound.row }]);
  expect(await (await post(bea, request({ rows: [sound], cursor }))).json()).toEqual({ isCursorUnknown: true });
  expect((await (await post(bea)).json()).rows).toEqual([]);
});

it("a phone's page may send its credentials, and read a refusal", async () => {
  const headers = {
    Origin: 'capacitor://localhost',
    'Access-Control-Request-Method': 'POST',
    'Access-Control-Request-Headers': 'authorization',
  };
  const allowed = await app.request('/content/appsync', { method: 'OPTIONS', headers });
  expect(allowed.headers.get('Access-Control-Allow-Headers')).toBe('authorization');
  const refused = await app.request('/content/appsync', { method: 'POST', headers });
  expect([refused.status, refused.headers.get('Access-Control-Allow-Origin')]).toEqual([401, '*']);
});
