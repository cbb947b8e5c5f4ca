import { deepStrictEqual } from 'node:assert';
import type { QueryExecResult } from 'sql.js';
import type { StoredCard } from '../app/utils/database/cardClass';
import { DBSQL } from '../app/utils/database/DBSQL';
import { getCardsToReview } from '../app/utils/database/dao/cardsByState';
import { countDue } from '../app/utils/database/dao/counts';
import { getCardsLike } from '../app/utils/database/dao/search';
import { addProgress } from '../app/utils/database/dao/testProgress';
import { openTestCourse } from '../app/utils/database/testCourse';
import { copyToBareEngine } from './parts/copyToBareEngine';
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
