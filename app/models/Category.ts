import { CONST } from '../utils/constants/Constants';
import { CategoryType } from '../utils/database/CategoryType';
import type { CategoryRecord } from '../utils/database/cardClass';
import { DBDAO } from '../utils/database/DBDAO';
import { Device } from '../utils/device/Device';

/** A category's record, and what a list of categories adds to it. */
export type CategoryAttributes = CategoryRecord & {
  /** The cards that the learner has acted on, all cards, and the share of the first. Null when there are no cards. */
  nbViewed?: number;
  nbTotal?: number;
  percent?: number | null;
  /** A dialog that the learner has yet to earn. */
  locked?: boolean;
  /** Of a level: its number, and some of its texts in one line. */
  level?: string;
  sampleCards?: string;
};

const unsaved: CategoryRecord = {
  id: '',
  type: null,
  priority: null,
  image: null,
  parentId: null,
  name: '',
  description: '',
  isUserCategory: true,
  child_count: null,
};

/** A theme, a level, a dialog, a group of pages, or a category of the learner. Without a record it is a new one of the learner. */
export class Category {
  constructor(readonly attributes: CategoryAttributes = { ...unsaved }) {}

  /** Null when there is no such category. */
  static async load(id: string): Promise<Category | null> {
    const record = await DBDAO.getCategoryFromId(id);
    return record && new Category(record);
  }

  static getLevelCategoryById = CategoryType.getLevelCategoryById;
  static isHiddenFromExplore = CategoryType.isHiddenFromExplore;

  get id(): string {
    return this.attributes.id;
  }

  isDialog(): boolean {
    return this.attributes.type === 'D';
  }

  canAddNewCards(): boolean {
    return this.id === CONST.USER_CARDS_ROOT_CAT_ID || this.attributes.isUserCategory;
  }

  canAddNewCategories(): boolean {
    return this.id === CONST.USER_CARDS_ROOT_CAT_ID && Device.isWebPlatform;
  }

  canEditCategory(): boolean {
    return this.attributes.isUserCategory;
  }

  /** Stores a new category of the learner, or renames one. `CategoryType.saveCategory` checks the name first. */
  async save({ name, parentCategoryId }: { name: string; parentCategoryId: string }): Promise<void> {
    if (this.id) await DBDAO.updateUserCategory({ id: this.id, name });
    const id = this.id || (await DBDAO.insertUserCategory({ name, parentCategoryId }));
    Object.assign(this.attributes, await DBDAO.getCategoryFromId(id));
  }
}
