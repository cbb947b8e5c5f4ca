import { expect, it } from 'vitest';
import { addProgress } from '../utils/database/dao/testProgress';
import { openTestCourse } from '../utils/database/testCourse';
import { Categories } from './Categories';
import { Category } from './Category';

async function list(...request: Parameters<Categories['fetch']>) {
  const categories = new Categories();
  await categories.fetch(...request);
  return categories.models.map(({ attributes }) => attributes);
}

it('gives each category the share of its own cards that the learner has acted on', async () => {
  const cards = [...Array(8).fill({}), { category: '102' }];
  await openTestCourse({ cards, categories: [{}, {}, { father_cat_id: '101' }] });
  await addProgress([1, 2, 3, 9]);
  expect(await list('fromCategoryParentId')).toMatchObject([
    { id: '100', nbViewed: 3, nbTotal: 8, percent: 38 },
    { id: '101', nbViewed: 0, nbTotal: 0, percent: null },
  ]);
});

it('locks a dialog until its bonus cards are earned', async () => {
  const categories = ['dialog_1', 'dialog_2'].map((id) => ({ id, type: 'D', father_cat_id: '100' }));
  await openTestCourse({ cards: categories.map(({ id }) => ({ category: id, tags: 'mem' })), categories });
  await addProgress([2]);
  expect(await list('fetchDialog')).toMatchObject([{ locked: true }, { locked: false }]);
});

it('gives a share and samples to the levels that have enough cards', async () => {
  const cards = ['0', '0', '1', '1', '1'].map((level) => ({ level }));
  await openTestCourse({ cards, categories: [{ id: 'level_0' }, { id: 'level_1' }] });
  const [small, large] = await list('fetchLevels', { cardThreshold: 3 });
  expect([small!.level, small!.nbTotal, small!.percent, small!.sampleCards]).toEqual(['0', 2, undefined, undefined]);
  expect(large).toMatchObject({ level: '1', percent: 0, sampleCards: 'es 3, es 4, es 5' });
});

it('stores a category of the learner once, and renames it after that', async () => {
  await openTestCourse({ categories: [{ id: 'userCat_800' }] });
  const category = new Category();
  for (const name of ['Birds', 'Animals']) await category.save({ name, parentCategoryId: 'userCat_800' });
  const own = (await list('forUserCards')).filter(({ isUserCategory }) => isUserCategory);
  expect(own).toMatchObject([{ id: category.id, name: 'Animals', parentId: 'userCat_800' }]);
});
