import { dashboardTemplate } from '../../../templates/progress/dashboardTemplate';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { DynValues } from '../../utils/database/DynValues';
import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { STR } from '../../utils/localization/STR';
import { Tutorial } from '../../utils/social/Tutorial';
import { ZorvwebUtils } from '../../utils/social/ZorvwebUtils';
import { FAQView } from '../shell/help/FAQView';
import { View } from '../shell/View';

/** "More": the pages that have no tab of their own on a narrow screen. */
export class DashboardView extends View {
  static override readonly panel = 'dashboard';

  hasCompanion = false;

  async prepare(): Promise<void> {
    this.listenTo(DynValues, CONST.TRIGGER_EVENTS.EVENT_NUM_CARDS_REVIEW_UPDATED, () => void this.#update());
    this.renderHeader({ title: STR.dashboard, helpId: CONST.HELP_OVERVIEW_PAGE });
    this.render();
    await this.#update();
  }

  render(): void {
    this.draw(dashboardTemplate(this));
  }

  override onAnimationEnd(): void {
    Tutorial.prepareDashboardTooltip();
    Tutorial.cleanAndDisplayTooltip('#dashboard');
  }

  readonly openVivovudi = (): void => {
    LocalParams.setParam('PREVIOUS_VIEW', 'dashboard');
    ZORV.trigger('gotoURL', 'zorvchatai');
  };

  readonly showFAQ = (): void => void FAQView.openHome();

  async #update(): Promise<void> {
    const isIOS7 = Device.isIOS7orSuperiorVersion && !Device.isIOS8orSuperiorVersion;
    this.hasCompanion = !isIOS7 && (await ZorvwebUtils.hasMenuEntry());
    this.render();
  }
}
