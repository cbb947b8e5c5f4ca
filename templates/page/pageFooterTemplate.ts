import { html } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { fillText, STR } from '../../app/utils/localization/STR';
import type { PageView } from '../../app/views/page/PageView';

const STARS = [1, 2, 3, 4, 5];

const star = (view: PageView, stars: number) => html`
  <input type="radio" class="btn-rating-page" name="btn-rating-page" id="btn-rating-page-${stars}" value=${stars}
    aria-label=${fillText(STR.pageRateStars, { 0: stars })} .checked=${live(view.rating === stars)} @change=${() => view.ratePage(stars)}>
  <span class="rating-star icon"></span>`;

/** What the learner thinks of the page: in stars, and in words. */
export const pageFooterTemplate = (view: PageView) => html`
  <div class="page-footer" @click=${view.onTap}>
    <p id="pageRateMsg">${STR.pageRateMsg}</p>
    <div class="rating" role="radiogroup" aria-labelledby="pageRateMsg">${STARS.map((stars) => star(view, stars))}</div>
    <p>${STR.pageSuggestMsg}<button class="btn-flat btn-reportbug">${STR.suggestion}</button></p>
  </div>`;
