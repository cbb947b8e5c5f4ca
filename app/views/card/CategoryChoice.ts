import { Categories } from '../../models/Categories';
import { Category } from '../../models/Category';
import { ViewUtils } from '../../utils/base/ViewUtils';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { CategoryType } from '../../utils/database/CategoryType';
import { Saving } from './Saving';

const ROOT = CONST.USER_CARDS_ROOT_CAT_ID;
const SHORTEST_NAME = 2;

const toOption = ({ id, attributes }: Category) => ({ id, name: ViewUtils.htmlDecode(attributes.name) });

/** The categories that can hold the learner's cards, and the field that makes one more on the spot. */
export class CategoryChoice {
  /** Names are plain text. */
  options: { id: string; name: string }[] = [];
  isAdding = false;
  newName = '';
  readonly saving: Saving;

  constructor(
    private readonly draw: () => void,
    readonly choose: (id: string) => void,
  ) {
    this.saving = new Saving(draw);
  }

  async load(): Promise<void> {
    const categories = new Categories();
    await categories.fetch('forUserCards', { noProgress: true });
    // The root is the chooser's first entry and its default, wherever the database has it.
    this.options = categories.models.map(toOption).sort((a, b) => Number(b.id === ROOT) - Number(a.id === ROOT));
  }

  /** The id itself if that category can hold the learner's cards. */
  orRoot = (id?: string): string => this.options.find((option) => option.id === id)?.id ?? ROOT;

  showHideCategoryField(): void {
    this.isAdding = !this.isAdding;
    this.saving.failure = '';
    this.draw();
  }

  async addNewCategory(): Promise<void> {
    const [category, categoryName] = [new Category(), this.newName];
    if (categoryName.length < SHORTEST_NAME) return;
    const store = () => CategoryType.saveCategory({ category, categoryName, parentCategoryId: ROOT });
    if (!(await this.saving.run(store, categoryName))) return;
    ZORV.trigger('parentCategoryInvalidate', ROOT);
    this.options.push(toOption(category));
    this.saving.startAnew();
    this.newName = '';
    this.isAdding = false;
    this.choose(category.id);
  }
}
