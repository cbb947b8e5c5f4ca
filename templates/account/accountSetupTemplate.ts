import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { AccountForm } from '../../app/views/account/AccountForm';
import { accountFormTemplate } from './accountFormTemplate';

export const accountSetupTemplate = (form: AccountForm) => html`
  <div class="account-screen">
    <div class="message">
      <p class="message-content">${form.options.type === 'link' ? STR.accountLoginIntro : STR.accountCreateIntro}</p>
      <div class="message-teacher"></div>
    </div>
    ${accountFormTemplate(form)}
  </div>`;
