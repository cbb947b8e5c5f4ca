import { afterEach, expect, it, vi } from 'vitest';
import strings from '../../../course/strings/en.json';
import { DBSQL } from '../database/DBSQL';
import { openTestCourse } from '../database/testCourse';
import { replaceStrings } from '../localization/STR';
import { DAOProxy } from '../placeholders/DAOProxy';
import { CachedVariable } from '../variables/CachedVariable';
import './Statistics';

afterEach(() => vi.useRealTimers());

type Row = [day: number, name: string, value: number];

/** What the placeholder of the course's page shows on 15 May, a line for each row. */
async function historyOf(...rows: Row[]): Promise<string[]> {
  await openTestCourse();
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
  await DBSQL.run('DELETE FROM stat');
  await DBSQL.batch(
    rows.map(([day, name, value]) => [
      'INSERT INTO stat (date, name, value) VALUES (?, ?, ?)',
      [new Date(2024, 4, day, 12).getTime(), name, `${value}`],
    ]),
  );
  document.body.innerHTML = await DAOProxy.replaceHTMLByValuePromise('<div><span class="learningStreakHistory"></span></div>');
  return [...document.querySelectorAll('tr')].map((row) => [...row.children].map((cell) => cell.textContent).join(' '));
}

it('lists the days of the streak, back to the break before it', async () => {
  vi.useFakeTimers({ now: new Date(2024, 4, 15, 18), toFake: ['Date'] });
  replaceStrings(strings);
  expect(await historyOf()).toEqual(['Date Action Value Streak', strings.learningStreakNoData]);
  expect(
    await historyOf(
      [9, 'nbCardKnown', 2],
      [10, 'nbCardKnown', 5],
      [13, 'nbCardKnown', 8],
      [13, 'nbCardReviewed', 4],
      [14, 'nbCardKnown', 9],
    ),
  ).toEqual([
    'Date Action Value Streak',
    '14/5/2024 Learn 9 2',
    '13/5/2024 Practice 4 1',
    '13/5/2024 Learn 8 1',
    '10/5/2024 Learn 5 3 days apart',
    'You took a break between 10/5/2024 and 13/5/2024. A new streak began after it.',
  ]);

  const everyDay = Array.from({ length: 95 }, (_, i): Row => [i - 79, 'nbCardKnown', i + 1]);
  const long = await historyOf(...everyDay);
  expect(long.slice(-2)).toEqual(['16/2/2024 Learn 6 6', 'This table shows the last 90 days.']);
});
