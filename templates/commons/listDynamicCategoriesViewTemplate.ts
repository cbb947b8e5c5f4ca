import { html } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';

/** The cards of a long category from position `indexMin` up to, but without, `indexMax`. */
export type SubList = { id: string; name: string; indexMin: number; indexMax: number };

const row = ({ id, name, indexMin, indexMax }: SubList, level: number) => html`
  <li>
    <a class="row" href="#explore/${level}/${id}/${indexMin}/${indexMax}" data-reverse="false">
      <i class="icon cardlist-img-list"></i><div><h2>${markup(name)}</h2></div>
    </a>
  </li>`;

export const listDynamicCategoriesViewTemplate = (subLists: SubList[], level: number) =>
  html`<ol class="content-list dynamic-category-rows">${subLists.map((subList) => row(subList, level))}</ol>`;
