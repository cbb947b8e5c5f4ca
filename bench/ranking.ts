/*
 * Fills a store in a temporary folder with made-up accounts, then times the server's ranking for
 * each metric against one plain SQL statement that gives the same rows. The statement runs on a
 * connection of its own to the same file, so both sides read the same data. For each metric the
 * answers are compared first, and only then timed in pairs.
 */
import { deepStrictEqual } from 'node:assert';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'libsql';
import { METRICS, type Metric, ranking } from '../server/leaderboards/rankings';
import { type Figure, storePlayer } from '../server/leaderboards/testPlayer';
import { openStore } from '../server/store/openStore';
import type { Run } from '../server/store/Store';
import { ratio, timed } from './ratio.mjs';

const DAY_MS = 86_400_000;

/**
 * Works only inside a query that names its outer table `named`, since the uid is matched against
 * that row. Amounts outside 0 to 1,000,000,000 don't count.
 */
const figures = (name: string) => `FROM synced_rows
  WHERE course = 'es' AND name = '${name}' AND uid = named.uid AND table_name = 'stat' AND amount BETWEEN 0 AND 1000000000`;
/**
 * The latest figure up to that time, or NULL if the account has none so early.
 */
const knownAt = (timeMs: number) => `(SELECT amount ${figures('nbCardKnown')} AND date <= ${timeMs} ORDER BY date DESC LIMIT 1)`;

/** The least that gives the same ranking of these accounts. */
function bareStatement(metric: Metric, nowMs: number): string {
  // The daily average is the gain over seven days divided by seven: from 700 to 721 known cards
  // gives 3.
  const score = {
    'nb-cards-known-total': knownAt(nowMs + DAY_MS),
    'nb-cards-reviewed-total': `(SELECT sum(amount) ${figures('nbCardReviewed')})`,
    'daily-avg-last-week': `round((${knownAt(nowMs + DAY_MS)} - ${knownAt(nowMs - 7 * DAY_MS)}) / 7, 1)`,
  }[metric];
  // Equal scores are ordered by uid, which the exact comparison of both answers relies on.
  return `SELECT value AS name, ${score} AS "${metric}" FROM synced_rows named
    WHERE course = '' AND table_name = 'user_variable' AND name = 'leaderboard-name' ORDER BY 2 DESC, uid LIMIT 10`;
}

/** 1,000 accounts with two figures on each of 150 days. */
async function storePlayers(run: Run): Promise<void> {
  for (let uid = 1; uid <= 1000; uid++) {
    // Known cards rise by uid a day. Reviews repeat after 97 accounts, so uid 1 and uid 98 tie and
    // the order of equals is tested too.
    const day = (_: unknown, daysAgo: number): Figure[] => [
      ['nbCardKnown', daysAgo, (150 - daysAgo) * uid],
      ['nbCardReviewed', daysAgo, (uid * daysAgo) % 97],
    ];
    await storePlayer(run, { uid, name: `Learner ${uid}`, figures: Array.from({ length: 150 }, day).flat() });
  }
}

/** Through the server's store, against a second connection to its file. */
export async function measure() {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  const store = await openStore(folder);
  const database = new Database(join(folder, 'store.db'));
  try {
    await store.transaction(storePlayers);
    const nowMs = Date.now();
    const results = [];
    for (const metric of METRICS) {
      const ours = () => store.transaction((run) => ranking(run, { course: 'es', metric, count: 10, nowMs }));
      const bare = () => database.prepare(bareStatement(metric, nowMs)).all();
      deepStrictEqual(await ours(), bare());
      const value = await ratio(
        41,
        () => timed(ours),
        () => timed(bare),
      );
      results.push({ name: `ranking: ${metric}`, value, unit: '× the bare statement', limit: 1.5 });
    }
    return results;
  } finally {
    // Both connections are closed before their folder is deleted.
    database.close();
    await store.close();
    await rm(folder, { recursive: true });
  }
}
