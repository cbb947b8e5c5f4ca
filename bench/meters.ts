import { deepStrictEqual } from 'node:assert';
import { Statistics } from '../app/models/Statistics';
import { DBSQL } from '../app/utils/database/DBSQL';
import { addProgress } from '../app/utils/database/dao/testProgress';
import { openTestCourse } from '../app/utils/database/testCourse';
import { generateCourse } from '../scripts/course/generate.mjs';
import { copyToBareEngine } from './parts/copyToBareEngine';
import { ratio, timed } from './ratio.mjs';

const GROUPED = 'SELECT category, count(card_id), count(*) FROM card LEFT JOIN card_stat ON id = card_id GROUP BY category';

/** All that the screen of meters by category asks, against one count of every category on the bare engine. */
export async function measure() {
  await openTestCourse(generateCourse({ cards: 10_000 }));
  const ids = await DBSQL.select<{ id: number }>('SELECT id FROM card WHERE id % 2');
  await addProgress(
    ids.map(({ id }) => id),
    {},
  );
  const query = await copyToBareEngine();
  const meters = async () => Statistics.computeValues(await Statistics.fetch('byCategory'));

  // The first theme of the vocabulary has three below it: a quick wrong answer is no result.
  const { value1, value2 } = (await meters()).find(({ id }) => id === '200100')!;
  const below = "SELECT count(card_id), count(*) FROM card LEFT JOIN card_stat ON id = card_id WHERE category LIKE '2001_0'";
  deepStrictEqual([[value1, value2]], query(below, [])[0]!.values);

  const value = await ratio(
    25,
    () => timed(meters),
    () => timed(() => query(GROUPED, [])),
  );
  return [{ name: 'meters by category, 10,000 cards', value, unit: '× one grouped statement', limit: 3 }];
}
