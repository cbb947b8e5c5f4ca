import { html } from 'lit-html';
import { otherApps } from '../../../platform/otherApps';
import { settings } from '../../../platform/settings';
import { videoPlayer } from '../../../platform/videoPlayer';
import { Util } from '../../base/Util';
import { Device } from '../../device/Device';
import { Localization } from '../../localization/Localization';
import { STR } from '../../localization/STR';
import { offlineNotice } from './offlineNotice';
import { videoFailedNotice } from './videoFailedNotice';

// The maker's web site, social page and video. Each is undefined where the settings name none.

/** The maker's web site in the interface language. */
export function get_urlZorvSite(): string | undefined {
  const language = Localization.getLoadedTranslationLang();
  return settings.siteLink ? settings.siteLink + (language === 'fr' ? '' : `${language}/`) : undefined;
}

/** An iPhone opens the page in the social network's app, if it has that. */
export async function get_btnLikeFaceBookPage() {
  if (!settings.socialPagesLink) return undefined;
  if (!Device.isOnline()) return offlineNotice();
  const hasApp = Device.isIOS && (await otherApps.canOpen('fb://profile'));
  const [address, target] = hasApp
    ? [`fb://profile/${STR.idPageFaceBook}`, '_system']
    : [settings.socialPagesLink + STR.namePageFaceBook, '_blank'];
  return html`<a class="btn btn-facebook-page" href=${address} target=${target} rel="external">${Util.removeHtmlTags(STR.txtBtnLikeFBPage)}</a>`;
}

/** The network's own widget would run a stranger's script beside the learner's data. */
export const get_nativeBtnLikeFaceBookPage = get_btnLikeFaceBookPage;

const YOUTUBE_OPTIONS = 'autoplay=1&playsinline=0&rel=1&showinfo=0&iv_load_policy=3&modestbranding=1';

function playerAddress(): string {
  const { vimeoPlayerHost, youtubePlayerHost } = settings;
  if (Device.isKindleFire) return vimeoPlayerHost && `${vimeoPlayerHost}/video/${STR.vimeoIDVideoTutorial}`;
  return youtubePlayerHost && `${youtubePlayerHost}/embed/${STR.youtubeIDVideoTutorial}?${YOUTUBE_OPTIONS}`;
}

async function onPlayerLoad({ target }: Event): Promise<void> {
  const frame = target as HTMLIFrameElement;
  if (await videoPlayer.hasFailed(frame)) frame.replaceWith(videoFailedNotice());
}

/** Phones play it in its place; a computer has a screen for it. */
export function get_htmlVideoTutorial() {
  const address = playerAddress();
  if (!address) return undefined;
  if (!Device.isOnline()) return offlineNotice();
  if (!Device.isAndroid && !Device.isIOS)
    return html`<a id="video-tutorial" class="btn video-tutorial web" href="#video-tutorial" data-transition="up">${STR.videoTutorial}</a>`;
  return html`<iframe class="iframe-video-tutorial" src=${address} title=${STR.videoTutorial} sandbox="allow-scripts allow-same-origin" allowfullscreen
    @load=${onPlayerLoad}></iframe>`;
}
