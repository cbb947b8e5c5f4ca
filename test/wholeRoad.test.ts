import { expect, test } from 'vitest';
import { Learner } from './Learner';

const five = (answer: string): string[] => Array(5).fill(answer);

test('a new learner takes five cards through all steps, reviews them when they are due, and loses nothing by a reload', async () => {
  const learner = await Learner.open();
  const { page } = learner;
  await learner.seesAtHome(0, 'Learn');
  await learner.tap('Learn');
  const words = await learner.readStack();
  const all = Object.keys(words).sort();
  await learner.tap('Learn these cards (5)');

  // A reload in a training step leads back to the same cards.
  await learner.startStep('(5) Listen & Repeat');
  await learner.study('Next');
  await page.reload();
  expect(await learner.readStack()).toEqual(words);
  await learner.tap('Learn these cards (5)');

  await learner.startStep('(5) Listen & Repeat');
  expect((await learner.study(...five('Next'))).sort()).toEqual(all);

  await learner.startStep('(5) Learn');
  const memorized = await learner.study('Incorrect', ...five('Correct'));
  expect(memorized.at(-1)).toBe(memorized[0]);

  await learner.startStep('(5) Learn');
  for (const _ of all) await learner.write(words);

  await learner.startStep('(5) Self-assessment');
  await learner.study('Good');
  await page.getByRole('dialog').getByRole('button', { name: 'Yes' }).click();
  await learner.study('Good', 'Good', 'Good', 'Good');
  await learner.sees('End');
  await page.reload();
  await learner.tap('Home');
  await learner.seesAtHome(5, 'Learn');

  // "Good" for a new card means three to five days.
  await learner.comeBackAfter(2);
  await learner.seesAtHome(5, 'Learn');
  await learner.comeBackAfter(6);
  await learner.seesAtHome(5, 'Practice');
  await learner.tap('Practice');
  await learner.sees('(5) Practice');
  const passed = await learner.study('Good', 'Perfect');
  await learner.study('Again');
  await learner.question();

  // The review goes on with the cards that were not passed, the failed one among them.
  await page.reload();
  await learner.sees('(3) Practice');
  const rest = await learner.study('Good', 'Good', 'Good');
  expect([...passed, ...rest].sort()).toEqual(all);
  await learner.sees('End');
  await learner.tap('Home');
  await page.reload();
  await learner.seesAtHome(5, 'Learn');

  await learner.tap('Learn');
  expect(Object.keys(await learner.readStack()).filter((question) => all.includes(question))).toEqual([]);
}, 180_000);
