/*
 * Fills a test course whose cards come due 86.4 seconds apart, copies it to a bare engine, and
 * asks both for the number of cards due at each reminder time. The two answers must match before
 * their times are compared.
 */
import { deepStrictEqual } from 'node:assert';
import { DAY_MS, HOUR_MS } from '../app/utils/base/dates';
import { DBSQL } from '../app/utils/database/DBSQL';
import { getNbCardsToReviewMultipleDates } from '../app/utils/database/dao/counts';
import { addProgress } from '../app/utils/database/dao/testProgress';
import { openTestCourse } from '../app/utils/database/testCourse';
import { intervals } from '../app/utils/native/reminders/reviewReminders';
import { copyToBareEngine } from './parts/copyToBareEngine';
import { ratio, timed } from './ratio.mjs';

const CARDS = 100_000;

/** The counts behind one set of reminders, against the plainest statement for them on the bare engine. */
export async function measure() {
  // Due times are stored in seconds, so the start is cut to a whole second: 5,999 ms becomes
  // 5,000.
  const nowMs = Math.floor(Date.now() / 1000) * 1000;
  const ids = Array.from({ length: CARDS }, (_, i) => i + 1);
  await openTestCourse({ cards: ids.map(() => ({})) });
  await addProgress(ids);
  // The cards come due evenly over a hundred days.
  await DBSQL.run('UPDATE card_stat SET due = ? + card_id * ?', [nowMs / 1000, (100 * DAY_MS) / 1000 / CARDS]);
  // Copied only after the due times are set, or the two sides would count different data.
  const query = await copyToBareEngine();
  const times = intervals.map(({ hours }) => nowMs + hours * HOUR_MS);
  // A comparison is 1 or 0 in SQLite, so each sum is a count, and one pass answers for all times.
  const sql = `SELECT ${times.map(() => 'sum(due < ?)')} FROM card JOIN card_stat ON id = card_id WHERE tState >= 0`;
  const seconds = times.map((time) => time / 1000);
  const ours = () => getNbCardsToReviewMultipleDates(times);
  const bare = () => query(sql, seconds);
  // The app's counts must come in the order of `times`, as the columns do.
  deepStrictEqual([[...(await ours()).values()]], bare()[0]!.values);
  const value = await ratio(
    25,
    () => timed(ours),
    () => timed(bare),
  );
  return [{ name: `cards due at ${times.length} times, ${CARDS} rows of progress`, value, unit: '× the bare statement', limit: 1.5 }];
}
