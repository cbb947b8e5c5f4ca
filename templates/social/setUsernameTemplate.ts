/*
 * Draws the form in which a learner picks a user name. The view holds the state: typing goes to
 * setName, submitting goes to addName, and isNameMissing and saving decide which error lines are
 * drawn.
 */
import { html, nothing } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { STR } from '../../app/utils/localization/STR';
import type { SelectUserNameView } from '../../app/views/social/SelectUserNameView';
import { failureLine, submitting, valueOfField } from '../card/formParts';

/**
 * With live, the name is compared with what the field holds now and not with the value rendered
 * last, so the view's name wins even after the learner has typed.
 */
export const setUsernameTemplate = (view: SelectUserNameView) => html`
  <form class="screen" @submit=${submitting(() => view.addName())}>
    <div class="message">
      <div class="message-icon message-teacher"></div>
      <div class="message-content">
        <h2 id="username-title">${STR.selectUserNameTitle}</h2>
        <p>${STR.selectUserNameIntro} ${STR.selectUserNameReason}</p>
      </div>
    </div>
    <div class="fields">
      <input aria-labelledby="username-title" aria-invalid=${view.isNameMissing} placeholder=${STR.selectUserNamePlaceholder}
        autocomplete="nickname" autocorrect="off" .value=${live(view.name)} @input=${(event: Event) => view.setName(valueOfField(event))} />
      ${view.isNameMissing ? html`<p class="error" role="alert">${STR.selectUserNameMissing}</p>` : nothing}
      ${failureLine(view.saving)}
    </div>
    <div class="actions"><button class="btn btn-main">${STR.Next}</button></div>
  </form>`;
