import { expect, it } from 'vitest';
import { openTestCourse } from '../testCourse';
import { getCardsFromDialogCat, getDialogs, getLockedDialogs_Promise } from './dialogs';
import { addProgress } from './testProgress';

const idsOf = (found: { id: number | string }[]) => found.map(({ id }) => id);

it('lists dialogs, but not those that a bonus or a pack holds', async () => {
  const parents = ['7', null, '190000', 'bonus_130000', 'pack_1640679', '8'];
  const dialogs = parents.map((father_cat_id, i) => ({ id: `dialog_${i}`, father_cat_id, priority: 9 - i }));
  await openTestCourse({ categories: [...dialogs, { id: '190000' }, { id: '7' }] });
  expect(idsOf(await getDialogs())).toEqual(['dialog_5', '190000', 'dialog_0']);
});

it('holds a dialog locked until its bonus cards are seen', async () => {
  const cards = [{ tags: 'mem' }, { tags: 'mature' }, { tags: 'a,mature' }, { tags: 'mem' }, { tags: 'mem' }];
  const categories = cards.map((_, i) => ({ id: `${i + 1}`, type: i === 4 ? 'C' : 'D' }));
  await openTestCourse({ cards: cards.map((card, i) => ({ ...card, category: `${i + 1}` })), categories });
  await addProgress([4]);
  expect(idsOf(await getLockedDialogs_Promise())).toEqual(['1', '2']);
});

it('gives the lines of a dialog as they are spoken', async () => {
  await openTestCourse({ cards: [...['null', '10', '9'].map((row) => ({ row })), { row: '1', category: '7' }] });
  await addProgress([3], { favourite: 1 });
  const lines = await getCardsFromDialogCat({ categoryId: '100' });
  expect(idsOf(lines)).toEqual([3, 2, 1]);
  expect(lines[0]?.favourite).toBe(1);
  expect(idsOf(await getCardsFromDialogCat({ categoryId: '100' }, 2))).toEqual([3, 2]);
});
