/*
 * Measures how long a crowd of new accounts needs to sync at once, as a multiple of writing the
 * same rows straight into a database. This process and the built server open the same store:
 * accounts are created here, the server stores what they send, and the rows are read back here for
 * the bare copy. `senders` carries the crowd from one side of the ratio to the other, so a crowd
 * must have synced before its rows are copied.
 */
import { strictEqual } from 'node:assert';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'libsql';
import { type SentRow, type WireRequest, wireColumns } from '../app/utils/database/sync/wire';
import { startBuiltApp } from '../scripts/builtApp.mjs';
import { createAccount } from '../server/accounts/accounts';
import { issueToken } from '../server/accounts/tokens';
import '../server/app'; // declares the tables
import { openStore } from '../server/store/openStore';
import type { Run, Store, Value } from '../server/store/Store';
import { postSync } from './parts/postSync';
import { ratio, timed } from './ratio.mjs';

const ACCOUNTS = 200;
const RUNS = 7;
/** What a session changes. */
const SESSION = { cards: 20, figures: 5, variables: 5 };

type Sender = { uid: number; authorization: string };

/** Many accounts sync a session each at the same moment, against the built server on loopback. */
export async function measure() {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  const [served, bare] = [await openStore(join(folder, 'served')), await openBare(join(folder, 'bare'))];
  const { address, stop } = await startBuiltApp('.', { env: { HOST: '127.0.0.1', DATA_FOLDER: join(folder, 'served'), DATABASE_URL: '' } });
  try {
    let [crowds, senders]: [number, Sender[]] = [0, []];
    // Only the requests are timed. Signing up and building the bodies come before the clock
    // starts.
    const syncCrowd = async () => {
      senders = await served.transaction((run) => signUp(run, ++crowds));
      const session = sessionRequest();
      // The first body carries no rows and the marker -1, the second the session itself. Both are
      // turned into text once and shared by the whole crowd.
      const bodies = [{ ...session, marker: -1, rows: [] }, session].map((request) => JSON.stringify(request));
      return timed(() => Promise.all(senders.map((sender) => sync(address, sender, bodies))));
    };
    const value = await ratio(RUNS, syncCrowd, () => copyRows(senders, served, bare));
    // A sync is two requests, each with its connection and its sign-in.
    return [{ name: `sync: ${ACCOUNTS} accounts at once`, value, unit: '× the bare store', limit: 4 }];
  } finally {
    // The server and both databases are closed before their folder goes.
    await Promise.all([stop(), served.close(), bare.close()]);
    await rm(folder, { recursive: true });
  }
}

/** The server's tables and indexes, with nothing of ours around the engine. */
async function openBare(folder: string): Promise<Database.Database> {
  // Opening the store creates the tables. It is closed again so that the plain driver has the file
  // to itself.
  await (await openStore(folder)).close();
  return new Database(join(folder, 'store.db'));
}

async function signUp(run: Run, crowd: number): Promise<Sender[]> {
  const senders: Sender[] = [];
  for (let i = 0; i < ACCOUNTS; i++) {
    // The crowd's number is part of the name, so a later run does not meet accounts that exist
    // already.
    const { uid, address } = (await createAccount(run, `${crowd}-${i}@school.example`, null))!;
    senders.push({ uid, authorization: `Basic ${btoa(`${address}:${await issueToken(run, uid)}`)}` });
  }
  return senders;
}

function sessionRequest(): WireRequest {
  const now = Date.now();
  // Each column gets 1, and `due` then replaces its own. It is in seconds, hence the division, and
  // lies one day ahead.
  const progress = { ...Object.fromEntries(wireColumns('card_stat').map(([name]) => [name, 1])), due: now / 1000 + 86_400 };
  // Counts from 1, so twenty cards have the keys 1 to 20.
  const times = <T>(length: number, make: (i: number) => T) => Array.from({ length }, (_, i) => make(i + 1));
  // The marks run on across the tables: cards have 1 to 20, figures 21 to 25, variables 26 to 30.
  const rows = [
    ...times(SESSION.cards, (i) => ({ table: 'card_stat', key: `${i}`, row: progress })),
    ...times(SESSION.figures, (i) => ({ table: 'stat', key: `key:${i}`, row: { name: `figure${i}`, date: now, value: '20' } })),
    ...times(SESSION.variables, (i) => ({ table: 'variable', key: `variable${i}`, row: { value: `${now}` } })),
  ].map((row, i) => ({ ...row, mark: i + 1, time: now, version: null }) as SentRow);
  const info = { nbCardKnown: SESSION.cards, nbUserCard: 0 };
  return { info, course: 'es', cursor: null, previousCursor: null, marker: null, serverAhead: 0, opening: 'one', earlier: [], rows };
}

/** As a device does, which first asks for the server's clock. Any error ends the benchmark. */
async function sync(address: string, { authorization }: Sender, bodies: string[]): Promise<void> {
  // One account's requests go one after the other; only different accounts overlap.
  for (const body of bodies) strictEqual(await postSync(address, authorization, body), 200);
}

/** Times the writing of the very rows that the server has stored: one transaction of one statement for each account. */
async function copyRows(senders: Sender[], from: Store, to: Database.Database): Promise<number> {
  const sessions: Value[][][] = [];
  for (const { uid } of senders) {
    const rows = await from.transaction((run) => run('SELECT * FROM synced_rows WHERE uid = ?', [uid]));
    // Each account must have its 20 + 5 + 5 = 30 rows. Fewer would make the bare side's work
    // lighter, and would not fit the statement below, which is built for one size.
    strictEqual(rows.length, SESSION.cards + SESSION.figures + SESSION.variables);
    // The values go in without column names. That works because both databases got their tables
    // from `openStore`, and `SELECT *` gives the columns in the table's order.
    sessions.push(rows.map(Object.values));
  }
  // The first session gives the shape: a group of placeholders for each row, one placeholder for
  // each column. Arrays in a template join with commas, which gives `(?,?),(?,?)` for two rows of
  // two columns.
  const insert = to.prepare<Value[][]>(`INSERT INTO synced_rows VALUES ${sessions[0]!.map((row) => `(${row.map(() => '?')})`)}`);
  // Flattened beforehand, so that the time is that of the inserts alone.
  const values = sessions.map((rows) => rows.flat());
  return timed(() => {
    for (const session of values) insert.run(session);
  });
}
