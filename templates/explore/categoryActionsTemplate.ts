import { html, nothing } from 'lit-html';
import type { Category } from '../../app/models/Category';
import { STR } from '../../app/utils/localization/STR';
import { rowActionViewTemplate as row } from '../commons/rowActionViewTemplate';

/** What the learner can do with a category of their own. */
export function categoryActionsTemplate(category: Category) {
  const { id } = category;
  const rows = [
    category.canAddNewCategories() && row({ link: `userCategory/new/${id}`, iconName: 'add', caption: STR.AddNewCategory }),
    category.canEditCategory() && row({ link: `userCategory/edit/${id}`, iconName: 'edit', caption: STR.EditCategory }),
    category.canAddNewCards() && row({ link: `card/new/${id}`, iconName: 'add', caption: STR.AddNewCard }),
  ].filter(Boolean);
  return rows.length ? html`<ul class="content-list">${rows}</ul>` : nothing;
}
