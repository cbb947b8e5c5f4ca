import { accountSetupTemplate } from '../../../templates/account/accountSetupTemplate';
import { User } from '../../models/User';
import { navigate } from '../../routers/navigate';
import { accountWait } from '../../utils/account/accountWait';
import { ViewUtils } from '../../utils/base/ViewUtils';
import { type AccountFinished, ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { SwitchAppUtils } from '../../utils/courses/SwitchAppUtils';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { Analytics } from '../../utils/native/Analytics';
import { AppView } from '../shell/AppView';
import { View } from '../shell/View';
import { AccountForm, type FormType } from './AccountForm';

/** `mode` is "canSkip", "noSkip" or "syncAfterwards". */
type Options = { type: FormType; mode?: string; email?: string };

/** Logs in or creates an account, outside the start wizard. */
export class AccountSetupView extends View<Options> {
  static override readonly panel = 'accountSetup';

  readonly form = new AccountForm({
    type: this.options.type,
    email: this.options.email ?? User.getCurrentUserEmail(),
    canSkip: this.options.mode === 'canSkip',
    syncAfterwards: this.options.mode === CONST.SYNC_AFTERWARDS_OPTION,
    isAwaited: accountWait.isOpen,
  });

  prepare(): void {
    const { form } = this;
    this.listenTo(form, 'change', () => this.#draw());
    this.listenTo(form, 'switch', (type) => this.#switchTo(type));
    this.listenTo(form, 'skip', () => this.#skip());
    this.listenTo(form, 'finished', (payload) => this.#finish(payload));
    this.on('showing', () => form.open());
    this.on('shown', () => form.focus());
    this.on('quit', () => form.leave());
    this.listenTo(AppView, 'viewShown', ({ el }) => this.#forgetPasswordAt(el.id));
    if (Device.isAndroid) this.#makeRoomForKeyboard();
    this.renderHeader({ title: STR.accountSetup, helpId: CONST.HELP_ACCOUNT_PAGE });
    this.#draw();
  }

  #draw(): void {
    this.draw(accountSetupTemplate(this.form));
  }

  /** The page of help leads back to the form. At any other screen the learner may have left it to another person. */
  #forgetPasswordAt(panel: string): void {
    if (panel !== 'page' && panel !== AccountSetupView.panel) this.form.passwordTyped('');
  }

  #makeRoomForKeyboard(): void {
    this.listenTo(ZORV, 'showKeyboard', (height) => ViewUtils.enlargeScrollForKeyboard(this.el, height));
    this.listenTo(ZORV, 'hideKeyboard', () => {
      ViewUtils.shrinkScrollAfterKeyboardHidden(this.el);
      this.el.scrollTo({ top: 0 });
    });
  }

  /** In place of this form, so that one step back always leads to where the learner came from. */
  #switchTo(type: FormType): void {
    const email = this.form.email.trim();
    const segments = ['accountSetup', type, this.options.mode ?? 'noSkip', ...(email ? [email] : [])];
    navigate(segments.map(encodeURIComponent).join('/'), { direction: 'forward' }, { replace: true });
  }

  #skip(): void {
    Analytics.trackEvent('account', 'creation', 'skip', 1);
    this.#handOver(() => ZORV.trigger('skip'));
  }

  #finish(payload: AccountFinished): void {
    // What was drawn before the sync shows another progress.
    AppView.reloadPage('index');
    this.#handOver(() => {
      ZORV.trigger('finished', payload);
      SwitchAppUtils.trigger('finished');
    });
  }

  /** Whoever waits leads on. When nobody does, as after a reload, the way leads home. */
  #handOver(announce: () => void): void {
    const isAwaited = accountWait.isOpen();
    announce();
    if (!isAwaited && AppView.currentView === this) navigate('index', { direction: 'backward' }, { replace: true });
  }
}
