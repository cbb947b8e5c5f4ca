import { radioListTemplate } from '../../../templates/shell/choiceTemplates';
import { openFromFrame } from '../../platform/openFromFrame';
import { openOutside } from '../../platform/openOutside';
import { Device } from '../../utils/device/Device';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { DialogBox } from './DialogBox';

/** In the order of `CONTAINER_APPS_STORE_IDS`. */
const APP_NAMES = ['KavaTrilo Lite', 'KavaTrilo'];

/** Leads from a browser that cannot run the app to the phone's app. */
export const UrlUtils = {
  /** Offers to go on in the phone's app. Resolves once the learner has answered, or at once when there is nothing to offer. */
  async processBrowserRejection(): Promise<void> {
    const pageId = pageToOpen();
    const scheme = pageId && (await askForApp());
    if (scheme) UrlUtils.openNativeApp(scheme, pageId, Localization.getAppVersion());
  },

  /** No browser tells whether the app is installed. `target` is the course that the page belongs to. */
  openNativeApp(scheme: string, pageId: string, target?: string): void {
    const address = `${scheme}://#dynpage/${pageId}${target ? `&target=${target}` : ''}`;
    if (Device.isIOSChrome()) openFromFrame(address);
    else openOutside(address);
  },
};

/** Undefined for a page that the phone's app could not find. */
function pageToOpen(): string | undefined {
  const [, rest] = /page\/(.*)$/.exec(location.href) ?? [];
  if (rest === undefined) return 'index';
  return /^\d+$/.test(rest) ? rest : undefined;
}

/** Answers the scheme of the app that the learner has, or nothing for "No". */
async function askForApp(): Promise<string | undefined> {
  const schemes = Localization.LOCALIZED.CONTAINER_APPS_STORE_IDS.flatMap(Object.keys);
  let [chosen] = schemes;
  if (!chosen) return;
  const choices = schemes.map((name, place) => ({ name, label: APP_NAMES[place] ?? name }));
  const onChoose = (scheme: string) => (chosen = scheme);
  const content = radioListTemplate({ id: 'choose-native-app-list', label: STR.openMobileAppTitle, choices, chosen, onChoose });
  const answer = await DialogBox.show({
    title: STR.openMobileAppTitle,
    message: STR.openNativeAppMsg,
    content,
    btnOK: STR.Yes,
    btnNO: STR.No,
  });
  return answer === 'ok' ? chosen : undefined;
}
