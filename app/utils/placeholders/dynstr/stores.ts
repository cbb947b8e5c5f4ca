import { html, nothing } from 'lit-html';
import { settings } from '../../../platform/settings';
import { Device } from '../../device/Device';
import { Localization } from '../../localization/Localization';
import { fillText, STR } from '../../localization/STR';
import { getLanguageName } from './languages';

// Ways to the device's app store.

export function get_nameStore(): string {
  if (Device.isKindleFire) return STR.amazon_StoreName;
  if (Device.isAndroid) return STR.android_StoreName;
  return Device.isIOS ? STR.ios_StoreName : STR.web_StoreName;
}

/** The button to rate the app. A computer has no store, so the learner tells the maker; none for an app that is in no store. */
export function get_urlStoreReview() {
  if (!Device.isAndroid && !Device.isIOS)
    return html`<button type="button" class="btn btn-contact btn-min-width-page">${STR.rateApp}</button>`;
  const [address, target] = Device.isAndroid ? [androidReviewAddress(), '_system'] : [iosReviewAddress(), '_blank'];
  if (!address) return undefined;
  return html`<a class="btn btn-ratezorv btn-min-width-page" href=${address} target=${target}><span class="text_icon">${STR.rateApp}</span></a>`;
}

/** The key ends in "_lite" for every edition. */
const androidReviewAddress = (): string | undefined =>
  STR[`urlStoreReview_${Device.isKindleFire ? 'amazon' : 'android'}_${Localization.getGeneralAppVersion()}_lite`];

function iosReviewAddress(): string | undefined {
  const [lite, full] = Localization.LOCALIZED.CONTAINER_APPS_STORE_IDS;
  const [id] = Object.values((Localization.getOriginallyShippedLocalized().LITE_VERSION ? lite : full) ?? {});
  return id && `${settings.appStoreLink.replace(/^https?/, 'itms-apps')}/${Localization.getLoadedTranslationLang()}/app/id${id}`;
}

function courseAppAddress(course: string): string | undefined {
  if (Device.isAndroid) return settings.androidAppLink(course);
  const id = STR[`appId_ios_${course}`];
  return id && `${settings.appStoreLink}/app/id${id}`;
}

/** Presents another course, with the way to its app. `className` is for the check mark. */
export const getDownloadAppWithIconTemplate = (course: string, addCheckmark = false, className = '') => html`
  <div>
    <a class="btn_download_app" href=${courseAppAddress(course) || nothing} target="_system">
      <img class="app-icon" src="img/zorv_${course}.png" alt="zorv ${course} icon">
      <span class="text_icon">${fillText(Device.isIOS ? STR.changeToApp : STR.downloadApp, { 0: getLanguageName(course) ?? course })}</span>
    </a>
    ${addCheckmark ? html`<div class="checkmark ${className}" aria-hidden="true">L</div>` : nothing}
  </div>`;
