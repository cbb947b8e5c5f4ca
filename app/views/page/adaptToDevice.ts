/*
 * Adjusts a page after it is drawn, changing its links and pictures in place. Links within the
 * app, such as #index, do not match the selector and stay untouched.
 */
import { Util } from '../../utils/base/Util';
import { Device } from '../../utils/device/Device';
import { MediaQuery } from '../../utils/device/MediaQuery';

/** Says where the web links of a drawn page open, and hides the pictures that cannot come. */
export function adaptToDevice(page: Element): void {
  for (const link of page.querySelectorAll<HTMLAnchorElement>('a[href^="http://"], a[href^="https://"]')) {
    // Matches both youtu.be and youtube.com. Such links do not get the _blank default.
    if (link.href.includes('youtu')) adaptVideoLink(link);
    else link.target ||= '_blank';
  }
  if (!Device.isOnline()) for (const picture of page.querySelectorAll<HTMLElement>('img[src^="http://"]')) picture.hidden = true;
}

function adaptVideoLink(link: HTMLAnchorElement): void {
  // Addresses on youtube.com give false here and keep their form.
  const id = !link.href.includes('youtube.com') && Util.getYoutubeVideoId(link.href);
  if (id) link.href = `https://www.youtube.com/watch?v=${id}`;
  if (Device.isIOS11orSuperiorVersion || Device.isIPad() || MediaQuery.isTablet) link.target = '_system';
}
