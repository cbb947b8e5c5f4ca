import { deepStrictEqual } from 'node:assert';
import type { QueryExecResult } from 'sql.js';
import { loadSqlite } from '../app/platform/sql/PageSqlite';
import type { SqlValue } from '../app/platform/sql/SqlEngine';
import type { StoredCard } from '../app/utils/database/cardClass';
import { DBSQL } from '../app/utils/database/DBSQL';
import { getCardsToReview } from '../app/utils/database/dao/cardsByState';
import { countDue } from '../app/utils/database/dao/counts';
import { getCardsLike } from '../app/utils/database/dao/search';
import { addProgress } from '../app/utils/database/dao/testProgress';
import { openTestCourse } from '../app/utils/database/testCourse';
import { ratio, timed } from './ratio.mjs';

const CARDS = 100_000;
const DUE = 'FROM card JOIN card_stat ON id = card_id WHERE tState >= 0 AND due < ?';
const SEARCH = 'SELECT * FROM card WHERE original LIKE ? OR translation LIKE ? ORDER BY level LIMIT 300';

/** The questions that a learner waits for, against the plainest statement for each on the bare engine. */
export async function measure() {
  await openCourseInReview();
  const query = await copyToBareEngine();
  const now = Date.now();
  const questions = [
    ['cards to review', () => getCardsToReview(50), `SELECT * ${DUE} ORDER BY level LIMIT 50`, [now / 1000]],
    ['their count', () => countDue(now), `SELECT count(*) ${DUE}`, [now / 1000]],
    ['search for a word', () => getCardsLike('99', 300), SEARCH, ['%99%', '%99%']],
    // With a blank or an accent, the app looks for the percent-encoded text too.
    ['search for a phrase', () => getCardsLike('s 99', 300), SEARCH, ['%s 99%', '%s 99%']],
  ] as const;
  const measured = [];
  for (const [name, ask, sql, params] of questions) {
    assertSameAnswer(await ask(), query(sql, [...params])[0]!);
    const value = await ratio(
      25,
      () => timed(ask),
      () => timed(() => query(sql, [...params])),
    );
    measured.push({ name: `${name}, ${CARDS} rows of progress`, value, unit: '× the bare statement', limit: 1.5 });
  }
  return measured;
}

/** The same count, or as many cards of the same levels: a quick wrong answer is no result. */
function assertSameAnswer(ours: StoredCard[] | number, { columns, values }: QueryExecResult): void {
  if (typeof ours === 'number') deepStrictEqual([[ours]], values);
  else
    deepStrictEqual(
      ours.map(({ level }) => level),
      values.map((row) => row[columns.indexOf('level')]),
    );
}

/** Every second card is due. */
async function openCourseInReview(): Promise<void> {
  const ids = Array.from({ length: CARDS }, (_, i) => i + 1);
  await openTestCourse({ cards: ids.map((id) => ({ level: id % 60 })) });
  await addProgress(ids, { due: 0 });
  await DBSQL.run('UPDATE card_stat SET due = ? WHERE card_id % 2', [Date.now()]);
}

async function copyToBareEngine() {
  const bare = new (await loadSqlite()).Database();
  const schema = await DBSQL.select<{ sql: string }>(
    "SELECT sql FROM sqlite_master WHERE tbl_name IN ('card', 'card_stat') AND type <> 'trigger' AND sql <> ''",
  );
  for (const { sql } of schema) bare.run(sql);
  for (const table of ['card', 'card_stat']) {
    const rows = await DBSQL.select(`SELECT * FROM ${table}`);
    const insert = bare.prepare(`INSERT INTO ${table} VALUES (${Object.keys(rows[0]!).map(() => '?')})`);
    bare.run('BEGIN');
    for (const row of rows) insert.run(Object.values(row));
    bare.run('COMMIT');
  }
  return (sql: string, params: SqlValue[]) => bare.exec(sql, params);
}
