import { createHash } from 'node:crypto';
import { Hono } from 'hono';
import { clock } from '../../app/platform/clock';
import { badField } from '../base/form';
import { limitBody } from '../base/limitBody';
import { declareTables } from '../store/declareTables';
import type { Run } from '../store/Store';
import { serverStore } from '../store/serverStore';

declareTables('usage', [
  // `digest` stands for the six texts, which together can be too long for an index of PostgreSQL.
  `CREATE TABLE usage_counts (
    day TEXT NOT NULL, digest TEXT NOT NULL, name TEXT NOT NULL, value TEXT NOT NULL, translation TEXT NOT NULL,
    original TEXT NOT NULL, version TEXT NOT NULL, platform TEXT NOT NULL, times BIGINT NOT NULL, PRIMARY KEY (day, digest))`,
]);

const KEYS = ['s.name', 's.value', 's.translation', 's.original', 's.version', 's.plateform'];
const LONGEST_TEXT = 200;
/** The query says it all. */
const MAX_BODY_BYTES = 1024;
/** Anyone may write, so this is all that keeps the disk from filling. */
export const MAX_ROWS_A_DAY = 2000;

const COUNT = `INSERT INTO usage_counts (day, digest, name, value, translation, original, version, platform, times)
  VALUES (?, ?, ?, ?, ?, ?, ?, ?, 1) ON CONFLICT (day, digest) DO UPDATE SET times = usage_counts.times + 1`;

/** PostgreSQL stores no zero in a text. */
const cut = (text = '') => [...text.replaceAll('\0', '')].slice(0, LONGEST_TEXT).join('');

/** On a full day only what has its row goes on being counted. */
async function hasRoom(run: Run, day: string, digest: string): Promise<boolean> {
  if ((await run('SELECT 1 FROM usage_counts WHERE day = ? AND digest = ?', [day, digest])).length) return true;
  const [counted] = await run<{ total: number }>('SELECT count(*) AS total FROM usage_counts WHERE day = ?', [day]);
  return counted!.total < MAX_ROWS_A_DAY;
}

/** Counts what learners do, such as the words that they look up elsewhere, by day (UTC) and without saying who. */
export const usage = new Hono().post('/stat', limitBody(MAX_BODY_BYTES), async (c) => {
  if (!cut(c.req.query('s.name'))) throw badField('s.name');
  const texts = KEYS.map((key) => cut(c.req.query(key)));
  const day = new Date(clock.now()).toISOString().split('T')[0]!;
  const digest = createHash('sha256').update(JSON.stringify(texts)).digest('hex');
  await serverStore.transaction(async (run) => {
    if (await hasRoom(run, day, digest)) await run(COUNT, [day, digest, ...texts]);
  });
  return c.text('OK');
});
