import { expect, it } from 'vitest';
import strings from '../../../course/strings/en.json';
import { DAY_MS } from '../../utils/base/dates';
import { DBSQL } from '../../utils/database/DBSQL';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { LocalParams } from '../../utils/device/LocalParams';
import { replaceStrings } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { progressTexts } from './progressTexts';

it.each([
  // cards known, known 40 days ago, are they due → what is said, is the remark about 30 days kept
  [0, 0, false, /^Nothing to review.*flashcard\.$/, true],
  [99, 99, true, /^Nice work, you know 99 flashcards\. Ready for review: 99\.$/, true],
  [100, 100, false, /^Nothing to review.*you'll know 100 in three months\.$/, true],
  [40, 10, true, /^Nice work.*you'll know 130 in three months\.$/, false],
])('%i cards known, %i of them for long', async (known, before, isDue, said, hasRemark) => {
  replaceStrings(strings);
  await openTestCourse({ cards: Array(200).fill({}) });
  await CachedVariable.loadAll();
  LocalParams.setParam('remove30DaysReference', true);
  const ids = Array.from({ length: known }, (_, index) => index + 1);
  await addProgress(ids, { tState: 1, due: isDue ? 1 : Date.now() });
  await DBSQL.run('DELETE FROM stat');
  await DBSQL.run("INSERT INTO stat (date, name, value) VALUES (?, 'nbCardKnown', ?)", [Date.now() - 40 * DAY_MS, before]);

  const { messageHtml, moreInfoHtml } = await progressTexts();
  expect(new DOMParser().parseFromString(messageHtml, 'text/html').body.textContent).toMatch(said);
  expect(moreInfoHtml.endsWith(hasRemark ? '30 days or less.)' : '</ul>')).toBe(true);
  expect(LocalParams.getParam('remove30DaysReference')).toBeNull();
});
