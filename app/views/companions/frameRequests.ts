import { mask } from '../../platform/mask';
import { isWebAddress, openOutside } from '../../platform/openOutside';
import { permissions } from '../../platform/permissions';
import { ZORV } from '../../utils/base/ZORV';
import { SwitchAppUtils } from '../../utils/courses/SwitchAppUtils';
import { Device } from '../../utils/device/Device';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { courseOfLink, routeOfLink } from '../../utils/social/siteLinks';
import { DialogBox } from '../shell/DialogBox';

// What a page of the companion site may ask of the app.

const ARRIVAL_MASK_MS = 2000;

/** On an iPhone one app holds all courses, so a link may be meant for another than the open one. */
export function navigateToInternalPage(link: string): void {
  const { LANGUAGE_ORIGINAL, EXCLUDE_DIALOGS } = Localization.LOCALIZED;
  const course = courseOfLink(link);
  const route = routeOfLink(link, !EXCLUDE_DIALOGS);
  if (Device.isIOS && course !== undefined && course !== Localization.getAppVersion()) {
    const TARGET_APP = DynSTR.getAppFullNameLabel(course, LANGUAGE_ORIGINAL) ?? course;
    void SwitchAppUtils.showWrongTargetAppMessage({ key: 'needToSwitchAppsFirst', values: { TARGET_APP } });
  } else if (route) {
    ZORV.trigger('gotoURL', route);
    mask.busy(STR.whileLoadingCaption, ARRIVAL_MASK_MS);
  }
}

export async function offerToOpenOutside(link: string): Promise<void> {
  if (!isWebAddress(link)) return;
  if ((await DialogBox.show({ message: STR.openExternalLinkMSG, btnOK: STR.Yes, btnNO: STR.No })) === 'ok') openOutside(link);
}

/** Elsewhere the frame's own question reaches the learner. */
export async function askForMicrophone(): Promise<void> {
  if (Device.isAndroid && (await permissions.microphone.check()) !== 'granted') await permissions.microphone.request();
}
