import { html, nothing } from 'lit-html';
import type { CategoryAttributes } from '../../app/models/Category';

const meter = ({ percent, nbViewed, nbTotal }: CategoryAttributes) =>
  html`<div class="meter-wrap c100 p${percent} orange small"><span class="done">${nbViewed}</span>/${nbTotal}</div>`;

/** The end of a category's row: a ring of its progress, once there is a share to show. */
export const rowStatMeterTemplate = (category: CategoryAttributes) =>
  html`<div class="list-row-stats" data-id=${category.id}>${typeof category.percent === 'number' ? meter(category) : nothing}</div>`;
