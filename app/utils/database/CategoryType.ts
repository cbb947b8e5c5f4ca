import { ViewUtils } from '../base/ViewUtils';
import { CONST } from '../constants/Constants';
import { getCategories } from './dao/categories';
import { demandShortTexts } from './demandFit';

type NewCategory<Category> = {
  category: Category & { save(changes: { name: string; parentCategoryId: string }): Promise<unknown> };
  /** As typed. It is stored and compared as markup, which the names of the course are too. */
  categoryName: string;
  /** The name must be new among the children of this category, or among the top ones when it is absent. */
  parentCategoryId?: string | null;
};

/** The learner already has a category of this name. */
export class CategoryExistsError extends Error {}

const contains = (type: string | null | undefined, marker: string): boolean => !!type?.toUpperCase().includes(marker);

export const CategoryType = {
  /** "level_3" gives "3". */
  getLevelCategoryById: (id: string): string => id.slice(id.indexOf('_') + 1),

  isPackTopCategory: ({ id }: { id: string | number | null }): boolean => String(id) === CONST.PACKS.PACK_TOPLEVEL_CATEGORY_ID,

  /** The type of a special pack category, else null. Such a type is hidden from the explorer too: ask this first. */
  isHidden: (type?: string | null): string | null => (type && contains(type, CONST.PACKS.HIDDEN_PACKS_PREFIX) ? type : null),

  isHiddenFromExplore: (type?: string | null): boolean => contains(type, CONST.HIDDEN_CATEGORY),

  /** Saves a category of the learner, new or renamed. Rejects with `CategoryExistsError` when the name is taken. */
  async saveCategory<Category>({ category, categoryName, parentCategoryId }: NewCategory<Category>): Promise<Category> {
    const nameHtml = ViewUtils.htmlEncode(categoryName);
    demandShortTexts([nameHtml]);
    const siblings = await getCategories(parentCategoryId);
    if (siblings.some(({ name }) => name === nameHtml)) throw new CategoryExistsError();
    await category.save({ name: nameHtml, parentCategoryId: CONST.USER_CARDS_ROOT_CAT_ID });
    return category;
  },
};
