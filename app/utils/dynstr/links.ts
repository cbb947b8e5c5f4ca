import { html } from 'lit-html';
import { settings } from '../../platform/settings';
import { Device } from '../Device';
import { Localization } from '../Localization';
import { STR } from '../STR';
import { Util } from '../Util';

// Ways out of the app: to its store, its web site and its social page. Undefined where there is none.

export function get_nameStore(): string {
  if (Device.isKindleFire) return STR.amazon_StoreName;
  if (Device.isAndroid) return STR.android_StoreName;
  return Device.isIOS ? STR.ios_StoreName : STR.web_StoreName;
}

/** The app's page in the store that the device has. */
function storeAddress(): string | undefined {
  if (Device.isAndroid)
    return STR[`urlStoreReview_${Device.isKindleFire ? 'amazon' : 'android'}_${Localization.getGeneralAppVersion()}_lite`];
  if (!Device.isIOS) return undefined;
  const [lite, full] = Localization.LOCALIZED.CONTAINER_APPS_STORE_IDS;
  const [id] = Object.values((Localization.getOriginallyShippedLocalized().LITE_VERSION ? lite : full) ?? {});
  return id && `itms-apps://apps.apple.com/${Localization.getLoadedTranslationLang()}/app/id${id}`;
}

/** The button to rate the app. */
export function get_urlStoreReview() {
  const address = storeAddress();
  if (!address) return undefined;
  return html`<a class="btn btn-ratezorv btn-min-width-page" href=${address} target="_system">${STR.rateApp}</a>`;
}

/** The maker's web site in the interface language. */
export function get_urlZorvSite(): string | undefined {
  const language = Localization.getLoadedTranslationLang();
  return settings.siteLink ? settings.siteLink + (language === 'fr' ? '' : `${language}/`) : undefined;
}

export function get_btnLikeFaceBookPage() {
  if (!settings.socialPagesLink) return undefined;
  if (!Device.isOnline()) return html`<p class="error-msg">${STR.needConnectionForThisPage}</p>`;
  const address = settings.socialPagesLink + STR.namePageFaceBook;
  return html`<a class="btn btn-facebook-page" href=${address} target="_blank" rel="external">${Util.removeHtmlTags(STR.txtBtnLikeFBPage)}</a>`;
}
