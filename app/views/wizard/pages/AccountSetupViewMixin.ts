import { render } from 'lit-html';
import { accountFormTemplate } from '../../../../templates/account/accountFormTemplate';
import { User } from '../../../models/User';
import { hashHistory } from '../../../platform/hashHistory';
import { Localization } from '../../../utils/localization/Localization';
import { STR } from '../../../utils/localization/STR';
import { Analytics } from '../../../utils/native/Analytics';
import { AccountForm, type FormType } from '../../account/AccountForm';
import { AppView } from '../../shell/AppView';
import { DialogBox } from '../../shell/DialogBox';
import { PageMixin } from '../PageMixin';
import { routeAfter } from '../wizardPath';

/** What was typed into one form is there in the other, and after a page of text. */
let typed = { email: '', password: '' };

// Out of the wizard nobody waits for the password, and another person may come next.
AppView.on('viewShown', ({ el }) => {
  if (el.dataset.page !== 'startWizard') typed.password = '';
});

/** The last page: an account, or none yet. The form syncs and tells the result; the page then moves on. */
export class AccountSetupViewMixin extends PageMixin {
  static override readonly marker = 'accountSetup';

  readonly #form = new AccountForm({
    type: this.view.options.type === 'link' ? 'link' : 'new',
    email: typed.email || User.getCurrentUserEmail(),
    password: typed.password,
    canSkip: !Localization.LOCALIZED.IS_EMAIL_VERIFICATION_MANDATORY,
    isWizardLayout: true,
  });

  override render(): void {
    const form = this.#form;
    const place = this.find('.accountSetup .contents') ?? this.find('.accountSetup')!;
    const draw = () => void render(accountFormTemplate(form), place);
    this.listenTo(form, 'change', draw);
    this.listenTo(form, 'switch', (type) => this.#switchTo(type));
    this.listenTo(form, 'skip', () => void this.skipAccountCreation());
    this.listenTo(form, 'finished', () => void this.view.nextStep());
    if (form.options.type === 'link') this.find('.createAccountMsg')?.replaceChildren(STR.accountLoginIntro);
    form.open();
    draw();
  }

  async skipAccountCreation(): Promise<void> {
    if ((await DialogBox.show({ message: STR.warningSkipAccountCreation, btnOK: STR.Yes, btnNO: STR.No })) !== 'ok') return;
    Analytics.trackEvent('account', 'creation', 'skip', 1);
    await this.view.nextStep();
  }

  #switchTo(type: FormType): void {
    if (type === 'link') this.view.goTo(`${routeAfter(this.view.options.step ?? 0)}/link`);
    else hashHistory.back();
  }

  override close(): void {
    super.close();
    const { email, password } = this.#form;
    typed = { email: email === User.getCurrentUserEmail() ? '' : email, password };
    this.#form.leave();
  }
}
