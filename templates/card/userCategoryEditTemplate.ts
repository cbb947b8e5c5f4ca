import { html } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { STR } from '../../app/utils/localization/STR';
import type { UserCategoryView } from '../../app/views/card/UserCategoryView';
import { failureLine, submitting, valueOfField } from './formParts';

export const userCategoryEditTemplate = (view: UserCategoryView) => html`
  <form class="screen card-form" @submit=${submitting(() => view.save())}>
    <div class="fields">
      <label>${STR.categoryNameField}
        <input class="categoryName" autocorrect="off" autocapitalize="off" .value=${live(view.name)}
          @input=${(event: Event) => (view.name = valueOfField(event))} /></label>
      ${failureLine(view.saving)}
    </div>
    <div class="actions">
      <button type="button" class="btn-flat btn-cancel" data-back="true">${STR.Cancel}</button>
      <button class="btn btn-main btn-save">${STR.Save}</button>
    </div>
  </form>`;
