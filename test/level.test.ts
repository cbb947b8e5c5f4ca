import { expect, test } from 'vitest';
import { readSources } from '../scripts/course/sources.mjs';
import { Learner } from './Learner';

const { cards } = readSources();

test('the learner changes the level and gets new cards of it, also by choosing the current one', async () => {
  const learner = await Learner.open({ path: '#learn/stack', progress: { known: 5 } });
  const { page } = learner;
  const levelsInStack = async () => {
    const ids = await page.locator('#learningStack.active .cardlist-element').evaluateAll((rows) => rows.map(({ dataset }) => dataset.id));
    return [...new Set(cards.filter(({ id }) => ids.includes(id)).map(({ level }) => level))];
  };
  const current = page.locator('#changeLevel.active .level-row.selected');
  await expect.poll(levelsInStack).toEqual(['0']);
  if (!(await page.locator('.btn-changelevel').isVisible())) await page.locator('.stack-options-handle').click();
  await learner.tap('Change level');
  await expect.poll(() => current.innerText()).toMatch(/^Level 0 .*\(Current\).*\b5\s*\/\d+$/s);

  await learner.tap(/^Level 3/);
  await expect.poll(levelsInStack).toEqual(['3']);
  await learner.arrivesAt('learningStack');

  await page.goBack();
  await expect.poll(() => current.getAttribute('data-level')).toBe('3');
  await learner.tap(/^Level 3/);
  await expect.poll(levelsInStack).toEqual(['3']);

  await page.goBack();
  await learner.tap(/^Level 8/);
  await learner.arrivesAt('learningStack');
  await learner.goTo('learn/changelevel');
  await learner.arrivesAt('changeLevel');
  const panel = page.locator('#changeLevel');
  const [row, list] = await Promise.all([current, panel].map((element) => element.boundingBox()));
  expect([row!.y > list!.y, row!.y + row!.height < list!.y + list!.height]).toEqual([true, true]);
});
