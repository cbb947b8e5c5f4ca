import { adminSettingsViewTemplate } from '../../../templates/settings/adminSettingsViewTemplate';
import { Util } from '../../utils/base/Util';
import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { DBSync } from '../../utils/sync/DBSync';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { VariableScope } from '../../utils/variables/VariableScope';
import { DialogBox } from '../shell/DialogBox';
import { View } from '../shell/View';

/** Repairs that the support may ask a learner for, and the log-out. No menu leads here. */
export class AdminSettingsView extends View {
  static override readonly panel = 'settings';
  override readonly showAfterRender = true;

  jokerBreaks = 0;

  get isLoggedIn(): boolean {
    return !!(DynSTR.get_UserEmail() || LocalParams.getParam(CONST.VARIABLE.USER_EMAIL));
  }

  get hasSyncedBefore(): boolean {
    return CachedVariable.get(CONST.VARIABLE.ALREADY_SYNC) === true;
  }

  get pushToken(): string {
    return `${(Device.isNativeShell && LocalParams.getParam('FCM_TOKEN')) || 'NA'}`;
  }

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.adminSettings });
    this.listenTo(DBSync, 'endSync', () => void this.#render());
    await this.#render();
  }

  async ajdustMaxJokerBreaks(days: number): Promise<void> {
    await CachedVariable.set(CONST.LEARNING_STREAK_USER_JOKER_DAYS, days, VariableScope.APP_SCOPE, Localization.getAppVersion()).catch(
      () => void DialogBox.show({ message: STR.settingNotStoredMsg }),
    );
    await this.#render();
  }

  /** The link itself opens the wizard. */
  restartWizard(): void {
    if (Device.isIOS) CachedVariable.setInPassing('wizard-shown', false);
  }

  async #render(): Promise<void> {
    this.jokerBreaks = await Util.getCurrentJokerBreaks();
    this.draw(adminSettingsViewTemplate(this));
  }
}
