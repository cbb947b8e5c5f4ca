import { notFoundTemplate } from '../../../templates/card/notFoundTemplate';
import { userCategoryEditTemplate } from '../../../templates/card/userCategoryEditTemplate';
import { Category } from '../../models/Category';
import { hashHistory } from '../../platform/hashHistory';
import { ViewUtils } from '../../utils/base/ViewUtils';
import { ZORV } from '../../utils/base/ZORV';
import { CategoryType } from '../../utils/database/CategoryType';
import { STR } from '../../utils/localization/STR';
import { AppView } from '../shell/AppView';
import { View } from '../shell/View';
import { Saving } from './Saving';

/** Makes a category of the learner below the one with this id, or renames that one. */
export class UserCategoryView extends View<{ mode: 'new' | 'edit'; id: string }> {
  static override readonly panel = 'userCategory';

  override readonly showAfterRender = true;
  readonly saving = new Saving(() => this.#draw());
  readonly #isNew = this.options.mode === 'new';
  name = '';
  #savedName = '';
  /** None when the address names no category, or one of the course to rename. */
  #category?: Category;

  async prepare(): Promise<void> {
    this.renderHeader({ title: this.#isNew ? STR.AddNewCategory : STR.EditCategory });
    const named = await Category.load(this.options.id);
    if (named && this.#isNew) this.#category = new Category();
    else if (named?.canEditCategory()) this.#category = named;
    this.#savedName = ViewUtils.htmlDecode(this.#category?.attributes.name ?? '');
    this.name = this.#savedName;
    this.#draw();
  }

  override onAnimationEnd(): void {
    this.el.querySelector('input')?.focus();
  }

  override hasUnsavedText(): boolean {
    return !this.saving.isLocked && this.name !== this.#savedName;
  }

  async save(): Promise<void> {
    const category = this.#category!;
    const parentCategoryId = this.#isNew ? this.options.id : undefined;
    const store = () => CategoryType.saveCategory({ category, categoryName: this.name, parentCategoryId });
    if (!(await this.saving.run(store, this.name))) return;
    ZORV.trigger('parentCategoryInvalidate', this.options.id);
    if (!this.#isNew) ZORV.trigger('parentCategoryInvalidate', category.attributes.parentId ?? '');
    AppView.reloadPage(UserCategoryView.panel);
    if (AppView.currentView === this) hashHistory.back();
  }

  #draw(): void {
    this.draw(this.#category ? userCategoryEditTemplate(this) : notFoundTemplate(STR.categoryNotFound));
  }
}
