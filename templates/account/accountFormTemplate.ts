import { html, nothing } from 'lit-html';
import { keyed } from 'lit-html/directives/keyed.js';
import { ref } from 'lit-html/directives/ref.js';
import { AppleAccount } from '../../app/utils/account/AppleAccount';
import { STR } from '../../app/utils/localization/STR';
import { DynSTR } from '../../app/utils/placeholders/DynSTR';
import { upperFirst } from '../../app/utils/placeholders/dynstr/upperFirst';
import type { AccountForm } from '../../app/views/account/AccountForm';
import { dialogText } from '../shell/dialogTemplate';

const field = ({ target }: Event) => target as HTMLInputElement;

const apple = (form: AccountForm) => html`
  <div class="account-provider">
    <button type="button" class="btn btn-apple-signin" @click=${form.loginWithApple}>${STR.loginWithApple}</button>
    <small>${STR.ApplePostPermissionOnly}</small>
    <div class="error" role="alert">${form.refusal?.about === 'apple' ? dialogText(form.refusal.text) : nothing}</div>
    <p class="account-or">${STR.accountOr}</p>
  </div>`;

const fields = (form: AccountForm) => html`
  <div class="account-field icon icon-address">
    <input type="email" name="email" class="accountEmail" autocomplete="username" autocorrect="off" autocapitalize="off" spellcheck="false"
      placeholder=${upperFirst(STR.emailTitle)} aria-label=${upperFirst(STR.emailTitle)} aria-invalid=${form.refusal?.about === 'email'}
      .value=${form.email} @input=${(event: Event) => form.emailTyped(field(event).value)} @focus=${() => form.emailFocused()} />
  </div>
  <div class="account-field icon icon-password">
    <input type=${form.isPasswordShown ? 'text' : 'password'} name="password" class="account-password"
      autocomplete=${form.options.type === 'new' ? 'new-password' : 'current-password'} autocorrect="off" autocapitalize="off" spellcheck="false"
      placeholder=${STR.passwordTitle} aria-label=${STR.passwordTitle} aria-invalid=${form.refusal?.about === 'password'}
      .value=${form.password} @input=${(event: Event) => form.passwordTyped(field(event).value)} />
    <button type="button" class="btn-icon icon ${form.isPasswordShown ? 'toggle-off' : 'toggle-on'}" aria-label=${STR.showPassword}
      aria-pressed=${form.isPasswordShown} @click=${() => form.togglePasswordVisibility()}></button>
  </div>`;

const newsletter = (form: AccountForm) => html`
  <label class="choice consent-notice-newsletter ${form.consent.isHighlighted ? 'back-color-soft-warning' : ''}">
    <input type="checkbox" class="accept-terms-newsletter" .checked=${form.consent.isGiven}
      @change=${(event: Event) => form.termsNewsletterChanged(field(event).checked)} />
    <span>${dialogText({ key: 'consentNewsletterNotice', values: { originalLngName: DynSTR.getOriginalLanguageName() ?? '' } })}</span>
  </label>`;

const link = (text: string, onTap: () => unknown) => html`<button type="button" class="btn-link" @click=${onTap}>${text}</button>`;

function errorLine(form: AccountForm) {
  const { refusal } = form;
  if (!refusal || refusal.about === 'apple') return nothing;
  return html`${dialogText(refusal.text)} ${refusal.showLogin ? link(STR.loginAction, () => form.trigger('switch', 'link')) : nothing}`;
}

function otherForm(form: AccountForm) {
  if (form.options.type === 'new') return link(STR.loginDescription, () => form.trigger('switch', 'link'));
  return form.options.isWizardLayout ? nothing : link(STR.gotoAccountCreateAction, () => form.trigger('switch', 'new'));
}

function terms(form: AccountForm) {
  const [before, after] = STR.consentLinkNoticeV2.split('{0}');
  return html`<small class="account-terms">${before}${link(STR.consentLinkCaption, () => form.openConsentPage())}${after}</small>`;
}

function formTemplate(form: AccountForm) {
  const isLogin = form.options.type === 'link';
  const submit = (event: Event) => {
    event.preventDefault();
    void form.submit();
  };
  const keep = (element?: Element) => {
    form.el = element as HTMLFormElement | undefined;
  };
  return html`
    <form class="account-form" method="post" novalidate aria-busy=${form.loading.isSet} @submit=${submit} ${ref(keep)}>
      ${AppleAccount.isAvailable() ? apple(form) : nothing}
      ${fields(form)}
      ${newsletter(form)}
      ${isLogin ? link(STR.forgotPwdAction, () => form.resetPassword()) : nothing}
      <div class="error" role="alert">${errorLine(form)}</div>
      <button class="btn btn-main">${isLogin ? STR.loginWithEmail : STR.createAccountTitle}</button>
      ${form.options.canSkip ? html`<button type="button" class="btn-flat" @click=${() => form.trigger('skip')}>${STR.skipAction}</button>` : nothing}
      ${otherForm(form)}
      ${terms(form)}
    </form>`;
}

function instead(form: AccountForm) {
  const { isLoading, failure, load } = form.domains;
  if (isLoading) return html`<p class="dots" role="status">${STR.whileLoadingCaption}</p>`;
  return failure && html`<p class="error" role="alert">${failure} ${link(STR.btnRetryNow, load)}</p>`;
}

/** Each form has elements of its own, so that nothing typed into an earlier one stays in the panel. */
export const accountFormTemplate = (form: AccountForm) => instead(form) || keyed(form, formTemplate(form));
