import { origin } from '../../platform/settings';
import { CONST } from '../../utils/constants/Constants';

/** Where a remote page lies. Anybody can write the link, so a path that leads out of the pages' folder has no address. */
export function remotePageAddress(path: string): string | undefined {
  const folder = new URL(CONST.DYNAMIC_PAGE_SERVER_URL, origin).href;
  try {
    const { href, pathname } = new URL(folder + path);
    // The browser does not resolve "..%2F", but a server may.
    const hidesStepUp = decodeURIComponent(pathname).split(/[/\\]/).includes('..');
    return href.startsWith(folder) && !hidesStepUp ? href : undefined;
  } catch {
    return undefined;
  }
}
