import { privacyTemplate } from '../../../templates/account/privacyTemplate';
import { Emitter } from '../../platform/Emitter';
import { sanitiseEmail, validateEmail, validatePassword } from '../../utils/account/accountRules';
import { FacebookAccount } from '../../utils/account/FacebookAccount';
import { newsletter } from '../../utils/account/newsletter';
import type { Account } from '../../utils/account/storeAccount';
import { trackNewAccount } from '../../utils/account/trackNewAccount';
import { Logger } from '../../utils/base/Logger';
import { UI } from '../../utils/base/UI';
import type { AccountFinished } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { Session } from '../../utils/learning/Session';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { Analytics } from '../../utils/native/Analytics';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { VariableScope } from '../../utils/variables/VariableScope';
// Whoever gets an account here needs the sync at once, and a new release may have taken its file away by then.
import '../../utils/sync/syncOnce';
import { AllowedDomains } from './AllowedDomains';
import { completeSignIn, createAccount, linkAccount } from './emailSignIn';
import { LoadingState } from './LoadingState';
import { NewsletterConsent } from './NewsletterConsent';
import { proceedWithoutAccount } from './proceedWithoutAccount';
import { type ProviderSignIn, signInWithApple, signInWithFacebook } from './providerSignIn';
import { failureText, type Refusal } from './Refusal';
import { resetPassword } from './resetPassword';
import { syncAfterSignIn } from './syncAfterSignIn';

/** A provider that stays silent keeps the mask up no longer. */
const PROVIDER_MASK_MS = 50_000;

/** "link" logs in, "new" creates an account. */
export type FormType = 'link' | 'new';

export type AccountFormOptions = {
  type: FormType;
  /** What the two fields show at first. */
  email: string;
  password?: string;
  canSkip?: boolean;
  /** The start wizard's login form has no link to the other one: its page has a way back. */
  isWizardLayout?: boolean;
  /** Whether someone waits for the account, and syncs unless the form has. Without, the form syncs and tells the result. */
  isAwaited?: () => boolean;
  /** The form syncs in any case. */
  syncAfterwards?: boolean;
};

type FormEvents = {
  /** Draw `accountFormTemplate` anew. */
  change: void;
  /** The learner wants the other form. */
  switch: FormType;
  skip: void;
  /** The account is set, and whatever had to be told has been read. It comes once. */
  finished: AccountFinished;
};

/** The form to log in or to create an account. Its host draws it, calls `open` and `leave`, and follows its events. */
export class AccountForm extends Emitter<FormEvents> {
  readonly #changed = () => this.trigger('change');
  readonly loading = new LoadingState(this.#changed);
  readonly domains = new AllowedDomains(this.#changed);
  readonly consent = new NewsletterConsent();
  /** Both as typed. */
  email: string;
  password: string;
  isPasswordShown = false;
  refusal?: Refusal;
  /** Set by the template. */
  el?: HTMLFormElement;

  #emptiesEmailOnFocus = false;
  /** A provider's sign-in runs, or has succeeded. */
  #hasProvider = false;

  constructor(readonly options: AccountFormOptions) {
    super();
    this.email = options.email;
    this.password = options.password ?? '';
  }

  /** The form comes on show. To go on in it is to accept the terms. */
  open(): void {
    Session.isLoggingIn = true;
    LocalParams.setParam(CONST.PARAM_PRIVACY_TERMS_CONSENT, true);
    void this.domains.load().then(() => this.domains.list && this.focus());
  }

  leave(): void {
    Session.isLoggingIn = false;
  }

  /** For when the host's screen has come to rest. A learner who has begun by then keeps the place. */
  focus(): void {
    if (this.el?.contains(document.activeElement)) return;
    this.el?.querySelector<HTMLElement>(`[name="${this.email ? 'password' : 'email'}"]`)?.focus({ preventScroll: true });
  }

  async submit(): Promise<void> {
    if (!this.#mayStart()) return;
    const typed = { email: sanitiseEmail(this.email), password: this.password };
    if (this.#obeysRules(typed)) await this.#whileLoading(() => this.#signIn(typed));
  }

  resetPassword(): Promise<void> {
    return this.#whileLoading(async () => void this.loading.ask({ message: await resetPassword(sanitiseEmail(this.email)) }));
  }

  loginWithApple = (): Promise<void> => this.#loginWith(signInWithApple);
  /** No screen has a button for it. */
  loginWithFacebook = (): Promise<void> => this.#loginWith(signInWithFacebook);

  emailFocused(): void {
    if (!this.#emptiesEmailOnFocus) return;
    this.#emptiesEmailOnFocus = false;
    this.email = '';
    this.#show(undefined);
  }

  emailTyped(email: string): void {
    this.email = email;
    // It was put right without leaving the field.
    this.#emptiesEmailOnFocus = false;
    this.#changed();
  }

  passwordTyped(password: string): void {
    this.password = password;
    this.#changed();
  }

  togglePasswordVisibility(): void {
    this.isPasswordShown = !this.isPasswordShown;
    this.#changed();
  }

  termsNewsletterChanged(isTicked: boolean): void {
    this.consent.change(isTicked);
    this.#changed();
  }

  openConsentPage(): void {
    void UI.sheet({ title: STR.privacyAndConsentTitle, message: privacyTemplate(DynSTR.get_urlZorvSite()) });
  }

  #mayStart(): boolean {
    if (this.loading.isSet) return false;
    if (!this.consent.letsPass()) this.#changed();
    else if (!Device.isOnline()) void UI.dialog({ message: STR.needConnectionForThisAction });
    else return true;
    return false;
  }

  #obeysRules({ email, password }: Account): boolean {
    const ofEmail = validateEmail(email, this.domains.list);
    const text = ofEmail ?? validatePassword(password, email);
    if (!text) return true;
    this.#show({ text, about: ofEmail ? 'email' : 'password' });
    this.#emptiesEmailOnFocus = text.key === 'emailNotValid';
    if (text.key === 'invalidPasswordPolicy') void UI.dialog({ title: STR.invalidPasswordWarning, message: text });
    return false;
  }

  /** One action at a time. However it ends, the mask goes and the learner is back in the form. */
  async #whileLoading(action: () => Promise<Refusal | undefined>): Promise<void> {
    if (this.loading.isSet) return;
    const focused = document.activeElement;
    this.refusal = undefined;
    this.loading.set();
    const refusal = await action().catch((error) => {
      Logger.warn(`The account was not set up: ${error}`);
      return { text: failureText(error) };
    });
    this.loading.unset();
    this.#show(refusal);
    // The mask has taken the focus away.
    if (refusal && focused instanceof HTMLElement) focused.focus();
  }

  async #signIn(typed: Account): Promise<Refusal | undefined> {
    const isCreation = this.options.type === 'new';
    const answer = await (isCreation ? this.#create(typed) : linkAccount(typed, this.loading));
    if (!answer || 'text' in answer) return answer;
    if (!(await completeSignIn(answer, this.loading))) return undefined;
    if (isCreation && answer.isNewAccount && this.consent.isGiven) void newsletter.subscribeOrUpdate(answer.email);
    if (isCreation) Analytics.trackEvent('account', 'creation', 'success', 1);
    await this.#finish(answer.isNewAccount, Localization.findHostedEdition(answer.email)?.app);
    return undefined;
  }

  async #create(typed: Account) {
    try {
      return await createAccount(typed);
    } catch (error) {
      const text = failureText(error);
      this.loading.unset();
      if (text === STR.accountError && this.domains.mayProceedWithoutAccount()) void proceedWithoutAccount();
      return { text };
    }
  }

  async #loginWith(signIn: ProviderSignIn): Promise<void> {
    if (this.#hasProvider || !this.#mayStart()) return;
    this.#hasProvider = true;
    void FacebookAccount.enableAutoLogsAppEvents();
    await this.#whileLoading(async () => {
      const watchdog = setTimeout(() => this.loading.unset(), PROVIDER_MASK_MS);
      const answer = await signIn(this.loading);
      clearTimeout(watchdog);
      if ('text' in answer) {
        this.#hasProvider = false;
        return answer;
      }
      const { email, firstName, isNewAccount } = answer;
      // The store has logged a failure, and the account is set all the same.
      if (firstName) await CachedVariable.set(CONST.VARIABLE.FIRST_NAME, firstName, VariableScope.USER_SCOPE).catch(() => {});
      if (this.consent.isGiven) void newsletter.subscribeOrUpdate(email, firstName);
      if (isNewAccount) void trackNewAccount(email);
      await this.#finish(isNewAccount);
      return undefined;
    });
  }

  /** Exactly one sync follows: the form's own, or that of whoever waits. An iPhone has to learn the account's courses first. */
  async #finish(isNewAccount: boolean, hostedEdition?: string): Promise<void> {
    const isAwaited = this.options.isAwaited?.() ?? false;
    const syncsItself = !isAwaited || this.options.syncAfterwards || Device.isIOS;
    if (syncsItself) await syncAfterSignIn({ isNewAccount, isQuiet: isAwaited, hostedEdition }, this.loading);
    this.loading.unset();
    this.password = '';
    this.trigger('finished', syncsItself ? { just_navigate: true } : undefined);
  }

  #show(refusal: Refusal | undefined): void {
    this.refusal = refusal;
    this.#changed();
  }
}
