import type { SubList } from '../../../templates/commons/listDynamicCategoriesViewTemplate';
import type { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { Categories } from '../../models/Categories';
import { Category } from '../../models/Category';
import { CONST } from '../../utils/constants/Constants';
import { CardType } from '../../utils/database/CardType';
import { CategoryType } from '../../utils/database/CategoryType';
import { DBDAO } from '../../utils/database/DBDAO';

/** A place in the tree, as the address names it. The root has nothing; only a sub-list has the two positions. */
export type Place = { level?: string; categoryParentId?: string; indexMin?: string; indexMax?: string };

const { MAX_CARD_LIST } = CONST;

const hasRow = ({ attributes: { type } }: Category): boolean =>
  type !== 'PROMO_PACK' && (!!CategoryType.isHidden(type) || !Category.isHiddenFromExplore(type));

/** Packs are not learned as a whole, and pages are read. */
const hasMeter = async ({ id, attributes: { type, nbTotal } }: Category): Promise<boolean> =>
  !!nbTotal && type !== CONST.PACKS.PACKS_CATEGORY_TYPE && DBDAO.hasCardsBesidesPages({ categoryId: id, type });

/** What lies at one place of the category tree, at the time it was read. */
export class CategoryContents {
  /** Undefined at the root. */
  parentCategory?: Category;
  readonly childCategories = new Categories();
  /** Those that have a row. A category with too many has sub-lists in their place. */
  cards: Card[] = [];
  subLists: SubList[] = [];

  /** Null when the place names no category. The meters come with `fetchMeters`. */
  static async load(place: Place): Promise<CategoryContents | null> {
    const category = place.categoryParentId ? await Category.load(place.categoryParentId) : undefined;
    if (category === null) return null;
    const contents = new CategoryContents();
    contents.parentCategory = category;
    contents.childCategories.setLevel(place.level);
    if (place.indexMin === undefined) await contents.#fetchChildCategories();
    if (category) await contents.#fetchCards(category, place);
    return contents;
  }

  get isEmpty(): boolean {
    return !this.cards.length && !this.subLists.length && !this.childCategories.models.length;
  }

  async fetchMeters(): Promise<void> {
    await this.childCategories.fetchProgress();
    for (const category of this.childCategories.models) if (!(await hasMeter(category))) category.attributes.percent = null;
  }

  async #fetchChildCategories(): Promise<void> {
    const children = this.childCategories;
    children.setParentId(this.parentCategory?.id);
    await children.fetch('fromCategoryParentId', { noProgress: true });
    children.models = children.models.filter(hasRow);
  }

  async #fetchCards(category: Category, place: Place): Promise<void> {
    const childCards = new Cards();
    await childCards.fetch('fromCategory', { categoryParentId: category.id, type: category.attributes.type, ...bounds(place) });
    const { models } = childCards;
    if (models.length > MAX_CARD_LIST) this.subLists = subLists(category, models.length);
    else this.cards = models.filter(({ attributes }) => !CardType.isHiddenPage(attributes));
  }
}

/** Whatever the address says, a sub-list is no longer than any list. */
function bounds({ indexMin, indexMax }: Place) {
  if (indexMin === undefined) return {};
  const min = Math.max(0, Number(indexMin) || 0);
  return { min, max: Math.min(Math.max(min, Number(indexMax) || 0), min + MAX_CARD_LIST) };
}

const subLists = ({ id, attributes }: Category, cardsCount: number): SubList[] =>
  Array.from({ length: Math.ceil(cardsCount / MAX_CARD_LIST) }, (_, i) => ({
    id,
    name: `${attributes.name} (${i + 1})`,
    indexMin: i * MAX_CARD_LIST,
    indexMax: (i + 1) * MAX_CARD_LIST,
  }));
