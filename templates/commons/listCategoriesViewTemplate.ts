import { html } from 'lit-html';
import type { Category } from '../../app/models/Category';
import { rowCategoryViewTemplate } from './rowCategoryViewTemplate';
import { rowDialogViewTemplate } from './rowDialogViewTemplate';

/** `level` is the depth in the tree that the rows of categories lead to. */
export const listCategoriesViewTemplate = (categories: Category[], level = 1) => html`<ol class="content-list category-rows">
  ${categories.map((one) => (one.isDialog() ? rowDialogViewTemplate(one.attributes) : rowCategoryViewTemplate(one.attributes, level)))}
</ol>`;
