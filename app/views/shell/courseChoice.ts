import { dropDownTemplate } from '../../../templates/shell/choiceTemplates';
import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { Tutorial } from '../../utils/social/Tutorial';
import { DialogBox } from './DialogBox';

// The flag on the home screen that leads to other courses: in the header, and on wide screens in the side menu.

const TIP_FROM_START = 3;

/** On iOS one app holds all courses. A client's edition has only its own. */
export const offersCourseChoice = (): boolean => Device.isIOS && !Localization.LOCALIZED.B2B;

export async function chooseCourse(): Promise<void> {
  const { SwitchAppUtils } = await import('../../utils/courses/SwitchAppUtils');
  let selectedApp = Localization.getGeneralAppVersion();
  const content = dropDownTemplate({
    id: 'change-lang-to-learn',
    label: STR.whichAppAskMsgShort,
    // The list indents its courses itself: they need no dash.
    choices: SwitchAppUtils.getAvailableAppsInfoWithLabels().map((row) => ({ ...row, label: row.label.replace(/^- /, '') })),
    chosen: selectedApp,
    onChoose: (course) => (selectedApp = course),
  });
  const answer = await DialogBox.show({ title: STR.whichAppAskMsgShort, content, btnNO: STR.Cancel });
  if (answer === 'ok') await SwitchAppUtils.tryAppSwitch(selectedApp);
}

/** Points at the flag, if there is one, once the learner has come back a few times. Home has to be at rest. */
export function checkIfShowTooltipHelp(): void {
  const target = '.btn-change-app-flag';
  if (!document.querySelector(target) || Number(LocalParams.getParam(CONST.SWITCH_APPS.PARAM_NUM_TIMES_APP_STARTED)) < TIP_FROM_START)
    return;
  Tutorial.prepareFirstAppSwitchUseTooltip({ target, content: STR.tooltipAppSwitchStartLearning, placement: 'bottom' });
  Tutorial.cleanAndDisplayTooltip('first_usage_merged_app');
}
