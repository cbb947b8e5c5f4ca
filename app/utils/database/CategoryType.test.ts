import { beforeEach, expect, it, vi } from 'vitest';
import { CategoryExistsError, CategoryType } from './CategoryType';
import { openTestCourse } from './testCourse';

it.each([
  // type, hidden pack, hidden from the explorer
  ['pack_hidden_7', 'pack_hidden_7', true],
  ['C_HIDDEN', null, true],
  ['PACK', null, false],
  [null, null, false],
])('knows what is hidden: %s', (type, pack, hidden) => {
  expect(CategoryType.isHidden(type)).toBe(pack);
  expect(CategoryType.isHiddenFromExplore(type)).toBe(hidden);
});

it('reads the level from the id of a category', () => {
  expect(['level_12', '12'].map(CategoryType.getLevelCategoryById)).toEqual(['12', '12']);
});

const category = { save: vi.fn(async () => {}) };
beforeEach(async () => {
  category.save.mockClear();
  await openTestCourse({
    categories: [
      { id: 'userCat_800', name_en: 'My cards' },
      { name_en: 'Food', father_cat_id: 'userCat_800' },
    ],
  });
});

it('stores a name as markup', async () => {
  await CategoryType.saveCategory({ category, categoryName: '"A" & <B>', parentCategoryId: 'userCat_800' });
  expect(category.save).toHaveBeenCalledWith({ name: '"A" &amp; &lt;B&gt;', parentCategoryId: 'userCat_800' });
});

it.each([
  // name, parent, taken
  ['Food', 'userCat_800', true],
  ['food', 'userCat_800', false],
  ['Food', undefined, false],
  ['My cards', undefined, true],
])('saves the category "%s" beside the children of %s unless it is one of them', async (categoryName, parentCategoryId, taken) => {
  const saved = CategoryType.saveCategory({ category, categoryName, parentCategoryId });
  if (taken) await expect(saved).rejects.toBeInstanceOf(CategoryExistsError);
  else expect(await saved).toBe(category);
  expect(category.save.mock.calls).toEqual(taken ? [] : [[{ name: categoryName, parentCategoryId: 'userCat_800' }]]);
});
