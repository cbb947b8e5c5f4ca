import { html, nothing } from 'lit-html';
import type { CategoryAttributes } from '../../app/models/Category';
import { byTheme, categoryPicture, PACKAGED_PICTURES } from './categoryPicture';
import { categoryTexts } from './categoryTexts';
import { rowPicture } from './rowPicture';
import { rowStatMeterTemplate } from './rowStatMeterTemplate';

/** "new.png" is the app's own picture, in every variant of a course. */
const picture = (image: string) => rowPicture(PACKAGED_PICTURES + (image === 'new.png' ? byTheme(image) : categoryPicture(image)));

/** `level` is the depth in the tree that the row leads to. */
export const rowCategoryViewTemplate = (category: CategoryAttributes, level: number) => html`
  <li class="list-row">
    <a class="row enter-cat" data-cat=${category.id} href="#explore/${level}/${category.id}" data-reverse="false">
      ${category.image ? picture(category.image) : nothing}${categoryTexts(category)}${rowStatMeterTemplate(category)}
    </a>
  </li>`;
