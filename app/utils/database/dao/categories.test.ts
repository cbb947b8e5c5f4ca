import { expect, it } from 'vitest';
import { openTestCourse } from '../testCourse';
import * as categories from './categories';
import { addProgress } from './testProgress';
import { insertUserCategory, updateUserCategory } from './userCategories';

const idsOf = (found: { id: number | string }[]) => found.map(({ id }) => id);

it('lists the children of a category in the order of the course', async () => {
  const packs = [
    { id: '789722', priority: 5 },
    { id: 'b', type: 'PACK', father_cat_id: 'x', priority: 2 },
    { id: 'c', type: 'PACK_HIDDEN_TEST', father_cat_id: 'y', priority: 1 },
    { id: 'd', type: 'PROMO_PACK', father_cat_id: 'x', priority: 1 },
  ];
  const levels = [
    { id: 'userCat_140020', priority: 1 },
    { id: 'level_1', father_cat_id: 'userCat_140020', priority: 1 },
  ];
  await openTestCourse({
    cards: [{}, {}],
    categories: [...packs, ...levels, { id: '789937' }],
    localized: { HAS_PACKS: true },
  });
  expect(idsOf(await categories.getCategories())).toEqual(['userCat_140020', '789722']);
  expect(idsOf(await categories.getCategories('x'))).toEqual(['d', 'b']);
  expect(idsOf(await categories.getCategories('789722'))).toEqual(['c', 'b']);
  expect(idsOf(await categories.getCategories('userCat_140020'))).toEqual(['level_1']);
  expect(idsOf(await categories.getAllPacks())).toEqual(['b']);
  expect(idsOf(await categories.getAllPacks(true))).toEqual(['d', 'b']);
});

it('finds the category of an id or a card', async () => {
  await openTestCourse({ cards: [{ category: '101' }, { category: 'gone' }], categories: [{}, {}] });
  expect((await categories.getCategoryFromId('100'))?.name).toBe('en 100');
  expect((await categories.getCategoryFromCardId('1'))?.id).toBe('101');
  expect(await categories.getCategoryFromCardId(2)).toBeNull();
});

it('lists categories of the learner, who can rename them', async () => {
  await openTestCourse({ categories: [{ id: 'userCat_800' }, {}] });
  const id = await insertUserCategory({ name: 'Work', parentCategoryId: 'userCat_800' });
  await insertUserCategory({ name: 'Sport', parentCategoryId: 'userCat_800' });
  const names = async () => (await categories.getCategoriesForUserCards()).map(({ name }) => name).sort();
  expect(await categories.getCategoryFromId(id)).toMatchObject({ name: 'Work', parentId: 'userCat_800', isUserCategory: true });
  await updateUserCategory({ id, name: 'Office' });
  expect(await names()).toEqual(['Office', 'Sport', 'en userCat_800']);
  await updateUserCategory({ id: 1, name: 'Home' });
  expect(await names()).toEqual(['Home', 'Sport', 'en userCat_800']);
});

it('takes the tags in the name of an own category for text, whatever device has stored them', async () => {
  await openTestCourse();
  const id = await insertUserCategory({ name: 'A &amp; B<i id=modalContainer></i>', parentCategoryId: 'userCat_800' });
  expect((await categories.getCategoryFromId(id))?.name).toBe('A &amp; B&lt;i id=modalContainer>&lt;/i>');
});

it.each([
  // type → cards in order, seen
  [null, [3, 1, 2], 1],
  ['C', [3, 1, 2], 1],
  ['C_TAG_food', [3, 5, 6, 1, 2], 2],
])('lists and counts the cards of a category of the type %s', async (type, ids, nbViewed) => {
  const other = { category: '7', level: '1' };
  const cards = [{ level: '2' }, { level: '2' }, { level: null }, other, { ...other, tags: 'a,foods' }, { ...other, tags: 'food' }];
  await openTestCourse({ cards });
  await addProgress([2, 5], { favourite: 1 });
  const category = { categoryId: '100', type };
  const found = await categories.getCardsFromCat(category);
  expect(idsOf(found)).toEqual(ids);
  expect(found.at(-1)?.favourite).toBe(1);
  expect(await categories.getNbCardsFromCat(category)).toEqual({ nbViewed, nbTotal: ids.length });
});

it('counts nothing in an empty category', async () => {
  await openTestCourse();
  expect(await categories.getNbCardsFromCat({ categoryId: '100' })).toEqual({ nbViewed: 0, nbTotal: 0 });
});
