/*
 * Starts the built server on an empty data folder and syncs test devices with it. One part sends
 * 1,000 and 10,000 rows from one device to another and compares the times; the other syncs a
 * single changed row from a device with much progress and from one with little. The results are
 * ratios, so they depend less on the machine's speed.
 */
import { deepStrictEqual, ok } from 'node:assert';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { addProgress } from '../app/utils/database/dao/testProgress';
import { TestDevice } from '../app/utils/sync/testDevice';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { addAccount } from '../test/addAccount';
import { median, ratio, timed } from './ratio.mjs';

type Server = { address: string; folder: string };

/**
 * Numbers the accounts, so that each call of `carry` gets an address of its own and starts without
 * progress.
 */
let accounts = 0;

/** Real databases against the built server: a sync's time grows with what it carries, and hardly with what it does not. */
export async function measure() {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  const { address, stop } = await startBuiltApp('.', { env: { DATA_FOLDER: folder, DATABASE_URL: '' } });
  const server = { address, folder };
  try {
    const runs: Record<'few' | 'many', Awaited<ReturnType<typeof carry>>>[] = [];
    for (let run = 0; run < 5; run++) runs.push({ few: await carry(server, 1000), many: await carry(server, 10_000) });
    // Ten times the rows would give 10 if time grew in step with them; the limit of 15 leaves room
    // above that. Each median is taken over five runs.
    const growth = (way: 'sendingMs' | 'receivingMs') =>
      median(runs.map(({ many }) => many[way])) / median(runs.map(({ few }) => few[way]));
    // Only the senders are kept: they already hold their rows and have synced them, so the next
    // sync has one change to carry.
    const [large, small] = [(await carry(server, 10_000)).sender, (await carry(server, 100)).sender];
    const oneRow = await ratio(
      51,
      () => syncOneChange(large),
      () => syncOneChange(small),
    );
    return [
      { name: 'sync: sending 10,000 rows', value: growth('sendingMs'), unit: '× 1,000 rows', limit: 15 },
      { name: 'sync: receiving 10,000 rows', value: growth('receivingMs'), unit: '× 1,000 rows', limit: 15 },
      { name: 'sync: one changed row among 10,000', value: oneRow, unit: '× among 100', limit: 3 },
    ];
  } finally {
    // The server is stopped before the folder that it writes to is deleted.
    await stop();
    await rm(folder, { recursive: true });
  }
}

/** From one device of a new account to the other. Both have their token before, or the password's check would hide the rest. */
async function carry({ address, folder }: Server, rows: number) {
  const credentials = { email: `${++accounts}@school.example`, secret: 'sesame' };
  await addAccount(folder, credentials.email, credentials.secret);
  const open = () => TestDevice.open(credentials, { url: `${address}content/appsync` });
  const [receiver, sender] = [await open(), await open()];
  // This first sync fetches the tokens, outside the measured time.
  for (const device of [receiver, sender]) await timeSync(device);
  const ids = Array.from({ length: rows }, (_, i) => i + 1);
  await addProgress(ids, { reponseNb: 1 });
  // The order matters: the receiver can only fetch what the sender has already delivered.
  const [sendingMs, receivingMs] = [await timeSync(sender), await timeSync(receiver)];
  // Proves that the rows really arrived, since a sync that carried nothing would look fast.
  deepStrictEqual(await receiver.select('SELECT count(*) AS rows FROM card_stat'), [{ rows }]);
  return { sender, sendingMs, receivingMs };
}

async function syncOneChange(device: TestDevice): Promise<number> {
  // Card 50 exists on the small device too, which has cards 1 to 100 in progress. Adding one makes
  // the row differ at each run.
  await device.select('UPDATE card_stat SET reponseNb = reponseNb + 1 WHERE card_id = 50');
  return timeSync(device);
}

/**
 * A sync that reports failure throws here, so its time never enters a result.
 */
const timeSync = (device: TestDevice) => timed(async () => ok((await device.sync()).syncOK));
