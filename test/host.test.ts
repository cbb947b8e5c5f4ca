import { execFile } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, writeFile } from 'node:fs/promises';
import { request } from 'node:http';
import { connect } from 'node:net';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { promisify } from 'node:util';
import { expect, inject, it, onTestFinished } from 'vitest';
import { TestDevice } from '../app/utils/sync/testDevice';
import { tokenFor } from './addAccount';
import { type Server, serveSite } from './site';

async function start(settings?: Record<string, string>): Promise<Server> {
  const server = await serveSite(inject('site'), settings);
  onTestFinished(server.stop);
  return server;
}

it('says where it listens, where data and mails lie, and what is off', async () => {
  const { greeting, address, dataFolder } = await start({ COMPANION_SECRET: 'sesame', SMTP_URL: '', APPLE_CLIENT_ID: '' });
  expect(address).toMatch(/^http:\/\/127\.0\.0\.1:\d+\/$/);
  for (const told of [join(dataFolder, 'store.db'), join(dataFolder, 'mail'), "APPLE_CLIENT_ID: Apple's sign-in"]) {
    expect(greeting).toContain(told);
  }
  expect(greeting).not.toMatch(/COMPANION_SECRET|sesame/);
});

it.each([
  ['PUBLIC_URL', () => 'learn.example'],
  ['PORT', () => new URL(inject('address')).port],
  ['DATA_FOLDER', () => 'package.json/kept'],
  ['DATABASE_URL', () => 'postgres://app:sesame@127.0.0.1:1/app'],
])('does not start with a %s that it cannot use, and says so in one line', async (name, value) => {
  const env = { ...process.env, HOST: '127.0.0.1', PORT: '0', DATA_FOLDER: inject('dataFolder'), [name]: value() };
  const started = promisify(execFile)('node', ['server/dist/main.js'], { cwd: inject('site'), env });
  onTestFinished(() => void started.child.kill());
  const oneLine = new RegExp(`^(?!.*sesame).*${name}.*\n$`);
  await expect(started).rejects.toMatchObject({ code: 1, stdout: '', stderr: expect.stringMatching(oneLine) });
});

it('serves on when nobody takes in its log any more', async () => {
  const dataFolder = await mkdtemp(join(inject('site'), 'data-'));
  await writeFile(join(dataFolder, 'messages.json'), 'no JSON, which each request logs');
  const env = { ...process.env, HOST: '127.0.0.1', PORT: '0', DATA_FOLDER: dataFolder };
  const server = execFile('node', ['server/dist/main.js'], { cwd: inject('site'), env });
  onTestFinished(() => void server.kill());
  const [greeting] = await once(server.stdout!, 'data');
  server.stderr!.destroy();
  const messages = `${/http\S+/.exec(greeting)![0]}api/messages/messaging/poll`;
  for (const line of ['first', 'second', 'third']) expect(await (await fetch(messages)).json(), line).toEqual({ id: 0 });
});

const FORM = 'account=ana@school.example&password=sesame';

it('finishes the request under way at SIGTERM, takes no new one, and waits for no silent connection', async () => {
  const { address, dataFolder, process: server } = await start();
  await once(
    connect(Number(new URL(address).port), '127.0.0.1').on('error', () => {}),
    'connect',
  );
  const underWay = request(`${address}account/createAccount`, {
    method: 'POST',
    headers: { Expect: '100-continue', 'Content-Length': FORM.length },
  });
  await once(underWay, 'continue');

  const exit = once(server, 'exit');
  server.kill('SIGTERM');
  await once(server.stdout, 'data');
  await expect(fetch(address)).rejects.toThrow();
  const [answer] = await once(underWay.end(FORM), 'response');
  expect(await text(answer)).toMatch(/^OK:/);
  expect(await exit).toEqual([0, null]);

  const again = await start({ DATA_FOLDER: dataFolder });
  expect(await (await fetch(`${again.address}account/accountExists?account=ana@school.example`)).text()).toBe('YES');
});

/** More than the server writes in one statement. */
const ROWS_A_SYNC = 250;

const syncUrl = ({ address }: Server) => `${address}content/appsync`;
const isSynced = async (device: TestDevice) => (await device.sync().catch(() => undefined))?.syncOK === true;

/** How many rows the device has of each batch. */
async function batchesOn(device: TestDevice): Promise<Record<string, unknown>> {
  const rows = await device.select("SELECT value, count(*) AS nb FROM variable WHERE name LIKE 'batch%' GROUP BY value");
  return Object.fromEntries(rows.map(({ value, nb }) => [value, nb]));
}

const addBatch = (device: TestDevice, batch: string) =>
  device.select(
    `WITH RECURSIVE n(i) AS (SELECT 1 UNION SELECT i + 1 FROM n WHERE i < ${ROWS_A_SYNC})
      INSERT INTO variable (name, value) SELECT 'batch' || ? || '/' || i, ? FROM n`,
    batch,
    batch,
  );

const whole = (batches: string[]) => Object.fromEntries(batches.map((batch) => [batch, ROWS_A_SYNC]));

it('killed in the middle of syncs, it has lost no confirmed row, and the devices end equal', async () => {
  let server = await start();
  const email = 'ana@school.example';
  const credentials = { email, secret: await tokenFor(server.dataFolder, email, 'sesame') };
  const newDevice = () => TestDevice.open(credentials, { url: syncUrl(server) });
  const devices = [await newDevice(), await newDevice(), await newDevice()];
  const [made, confirmed]: [string[], string[]] = [[], []];

  /** The server dies at the moment of one device's confirmation, while the others wait for theirs. */
  async function syncUntilKilled(device: TestDevice, lastConfirmed: number): Promise<void> {
    for (;;) {
      const batch = `${made.length}`;
      made.push(batch);
      await addBatch(device, batch);
      if (!(await isSynced(device))) return;
      if (confirmed.push(batch) === lastConfirmed) void server.stop();
    }
  }

  for (const syncs of [1, 4]) {
    const lastConfirmed = confirmed.length + syncs;
    await Promise.all(devices.map((device) => syncUntilKilled(device, lastConfirmed)));
    expect(confirmed.length).toBeGreaterThanOrEqual(lastConfirmed);
    server = await start({ DATA_FOLDER: server.dataFolder });

    // Asked before the others come back, since they would send again what the server had lost.
    const witness = await newDevice();
    expect(await isSynced(witness)).toBe(true);
    const kept = await batchesOn(witness);
    expect(kept).toEqual(whole([...confirmed, ...Object.keys(kept)]));

    for (const device of devices) {
      device.options.url = syncUrl(server);
      await device.reload();
    }
  }

  for (const device of [...devices, ...devices]) expect(await isSynced(device)).toBe(true);
  for (const device of devices) expect(await batchesOn(device)).toEqual(whole(made));
});
