import { declareTables } from '../store/declareTables';
import type { Run } from '../store/Store';
import '../sync/syncedRows';

const DAY_MS = 86_400_000;
const WEEK_DAYS = 7;
const LONGEST_NAME = 60;
/** An app makes one a day, and an account could store hundreds of thousands. */
const MOST_FIGURES = 5000;
/** A device may send any number, and in PostgreSQL a sum that overflows would fail the ranking for everyone. */
const IS_FIGURE = "table_name = 'stat' AND amount BETWEEN 0 AND 1000000000";
const BLANKS =
  ' \t\n\v\f\r\u00a0\u1680\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2007\u2008\u2009\u200a\u200b\u2028\u2029\u202f\u205f\u3000\ufeff';

declareTables('rankings', [
  // A ranking reads every named account's figures, and finds them here without their rows.
  `CREATE INDEX synced_rows_figures ON synced_rows (course, name, uid, date, amount, table_name) WHERE ${IS_FIGURE}`,
]);

/** The rows of one figure of the account `named`. Takes the course. */
const figures = (name: string) => `FROM synced_rows WHERE course = ? AND name = '${name}' AND uid = named.uid AND ${IS_FIGURE}`;

/** Takes the course and the time. Rounded: next to zero, PostgreSQL's division would fail the ranking for everyone. */
const KNOWN_AT = `(SELECT round(amount) ${figures('nbCardKnown')} AND date <= ? ORDER BY date DESC, amount DESC LIMIT 1)`;

/** An account's value as SQL, null when it has not studied the course. A device's clock may be up to a day ahead. */
const metrics = {
  'nb-cards-known-total': (course, nowMs) => [KNOWN_AT, course, nowMs + DAY_MS],
  'nb-cards-reviewed-total': (course) => [
    `(SELECT sum(amount) FROM (SELECT amount ${figures('nbCardReviewed')} ORDER BY date DESC LIMIT ${MOST_FIGURES}) latest)`,
    course,
  ],
  'daily-avg-last-week': (course, nowMs) => [
    `(${KNOWN_AT} - coalesce(${KNOWN_AT}, 0)) / ${WEEK_DAYS}`,
    ...[course, nowMs + DAY_MS, course, nowMs - WEEK_DAYS * DAY_MS],
  ],
} satisfies Record<string, (course: string, nowMs: number) => [sql: string, ...params: (string | number)[]]>;

export type Metric = keyof typeof metrics;
export const METRICS = Object.keys(metrics) as Metric[];

type Question = { course: string; metric: Metric; count: number; nowMs: number };

/** The best of the accounts that have chosen a name. Equals keep their order from one request to the next. */
export async function ranking(run: Run, { course, metric, count, nowMs }: Question) {
  const [score, ...params] = metrics[metric](course, nowMs);
  const name = `substr(named.value, 1, ${LONGEST_NAME})`;
  const rows = await run<{ player: string; score: number | null }>(
    `SELECT ${name} AS player, ${score} AS score FROM synced_rows named
      WHERE named.course = '' AND named.table_name = 'user_variable' AND named.name = 'leaderboard-name' AND ltrim(${name}, ?) <> ''
      ORDER BY score DESC NULLS LAST, named.uid LIMIT ?`,
    [...params, BLANKS, count],
  );
  // Left out here: a condition on the score would have it computed twice.
  return rows.flatMap(({ player, score }) => (score === null ? [] : { name: player, [metric]: Math.max(0, Math.round(10 * score) / 10) }));
}
